/*
 * Plays expeditions from start to reward through a player's commands, on a server whose clock the
 * tests advance. Begin turns ship names into the player's ship ids and Collect asks for the
 * reward; both return the whole reply, so a test can read the reason of a refusal. OnServer
 * changes the player's record directly where a command would be a long way round. The constructor
 * lifts the player over the entry condition, which all tests rely on.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Rules.Expeditions;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

public sealed class ExpeditionTests : IDisposable
{
    /// <summary>
    /// Ids of entries in the expedition tables. MailRun takes two ships, Patrol one.
    /// </summary>
    private const int Patrol = 1,
        MailRun = 2,
        Survey = 3,
        WeatherWatch = 5;

    private readonly TestServer _server = new();
    private TestPlayer _player;

    public ExpeditionTests()
    {
        _player = _server.LogIn();
        // A new player is refused, and the experience given next lifts that bar. Without it the
        // starts in the tests would fail for this reason.
        Assert.Equal(Constants.ExpeditionCannotJoin, Begin(Patrol, "Albany").Error);
        _server.Give(_player, ("experience", 100_000));
    }

    public void Dispose() => _server.Dispose();

    [Fact]
    public void An_expedition_pays_once_after_its_end_and_keeps_its_ships_until_then()
    {
        (long gold, PlayerShip ship) = (Count("gold"), Ship("Albany"));
        ExpeditionData patrol = Expedition(Patrol);
        // Nothing is under way yet, and the answer is the same one that a second collection gets
        // further down.
        Assert.Equal(Constants.ExpeditionCanJoin, Collect(Patrol).Error);
        Assert.True(Begin(Patrol, "Albany").Success);
        Assert.Equal(Constants.PlayerShipInExpedition, _player.Refused("Player.SellShip", ship.Id));

        // One millisecond short of the end, so that the next single millisecond decides. The
        // restart in between shows that the running expedition survives it.
        _server.Time.Advance(TimeSpan.FromMilliseconds(patrol.Duration - 1));
        _server.Restart();
        _player = _server.LogIn();
        Assert.Equal(Constants.ExpeditionNotFinish, Collect(Patrol).Error);
        _server.Time.Advance(TimeSpan.FromMilliseconds(1));
        // The time is up but the ship is still bound; only the collection sets her ExpeditionId
        // back to 0.
        Assert.Equal(Patrol, Ship("Albany").ExpeditionId);
        Assert.True(Collect(Patrol) is { Success: true, BigSuccess: false });
        Assert.Equal(Constants.ExpeditionCanJoin, Collect(Patrol).Error);
        Assert.Equal(gold + _server.Server.World.Amount("gold", patrol.BaseAward), Count("gold"));
        Assert.Equal(ship.Experience + _server.Server.World.Amount("ship_experience", patrol.BaseAward), Ship("Albany").Experience);
        Assert.Equal(0, Ship("Albany").ExpeditionId);
    }

    [Fact]
    public void A_start_is_refused_with_its_reason()
    {
        // Writes the damage straight into the record, so that no battle has to be fought for it.
        OnServer(player => Ship(player, "UI").RepairGold = 5);
        _server.Give(_player, ("Sampson", 1));
        (int Expedition, string[] Ships, string Reason)[] refusals =
        [
            (99, ["Erie"], Constants.ExpeditionInvalidId),
            (WeatherWatch, ["Erie"], Constants.ExpeditionCampaignError),
            (Patrol, ["UI"], Constants.ExpeditionShipNotRepaired),
            (MailRun, ["Erie", "Erie"], Constants.ExpeditionShipCountMismatch),
            (Survey, ["Erie", "Albany", "Sampson"], Constants.ExpeditionCheckConditionFailed),
        ];
        // Each case must fail for its own reason and leave nothing begun, or Erie could not start
        // on Patrol below. The same ship named twice does not fill MailRun's two places.
        foreach ((int expedition, string[] ships, string reason) in refusals)
            Assert.Equal(reason, Begin(expedition, ships).Error);

        Assert.True(Begin(Patrol, "Erie").Success);
        Assert.Equal(Constants.ExpeditionCannotJoin, Begin(Patrol, "Albany").Error);
        Assert.Equal(Constants.ExpeditionTeamCountFull, Begin(MailRun, "Sampson", "Albany").Error);
        // With one team out, a second is refused for want of a place. The VIP experience opens
        // one, which shows in the reason changing to the ship that is already away.
        _server.Give(_player, ("vip_experience", 100_000));
        Assert.Equal(Constants.ShipInExpedition, Begin(MailRun, "Erie", "Albany").Error);
    }

    [Fact]
    public void The_last_ship_in_port_is_neither_sent_away_nor_sold()
    {
        OnServer(player =>
        {
            // Marks the other ships as away without starting anything, which leaves Erie alone in
            // port.
            foreach (PlayerShip other in player.Ships.Where(ship => ship != Ship(player, "Erie")))
                other.ExpeditionId = MailRun;
        });
        Assert.Equal("server_last_ship", Begin(Patrol, "Erie").Error);
        Assert.Equal("CanNotSellShipWarning", _player.Refused("Player.SellShip", Ship("Erie").Id));
    }

    [Theory]
    [InlineData(0, 10)]
    [InlineData(1_799_999, 10)]
    [InlineData(1_800_000, 5)]
    [InlineData(3_600_000, 0)]
    public void Finishing_early_charges_each_started_half_hour(int millisecondsGone, long cost)
    {
        // MailRun lasts an hour and each half hour begun costs 5 diamonds. After 1,799,999 ms
        // there are 1,800,001 left, which is two begun halves and 10 diamonds; one millisecond
        // later it is 5.
        long diamonds = Count("diamond");
        Begin(MailRun, "Erie", "Albany");
        _server.Time.Advance(TimeSpan.FromMilliseconds(millisecondsGone));
        _player = _server.LogIn();
        SimpleResponse reply = _player.Call<SimpleResponse>("Expedition.DirectFinishExpedition", new ProtoInt32 { Value = MailRun });
        // When the time has run out by itself there is nothing to charge and the command reports
        // no success, yet the reward can be collected in all four cases.
        Assert.Equal((diamonds - cost, cost > 0), (Count("diamond"), reply.Success));
        Assert.True(Collect(MailRun).Success);
    }

    [Fact]
    public void A_strong_squadron_doubles_everything_and_a_named_ship_earns_the_special_award()
    {
        _server.Give(_player, ("Mitscher", 1), ("Sampson", 1));
        // The veteran's experience is what makes the squadron strong, and Mitscher is the ship he
        // is assigned to.
        OnServer(player => player.World.Crew.Assign(player, Veteran(player), Ship(player, "Mitscher"), 0));
        (long gold, long parts) = (Count("gold"), Count("precision_parts"));
        Begin(MailRun, "Mitscher", "Sampson");
        ExpeditionData run = Expedition(MailRun);
        _server.Time.Advance(TimeSpan.FromMilliseconds(run.Duration));
        _player = _server.LogIn();
        Assert.True(Collect(MailRun).BigSuccess);
        // A big success doubles the special award as well as the base award. Amount picks one
        // item's share out of an award.
        gold += 2 * _server.Server.World.Amount("gold", run.BaseAward);
        parts += 2 * _server.Server.World.Amount("precision_parts", run.SpecialAward);
        Assert.Equal((gold, parts), (Count("gold"), Count("precision_parts")));

        static PlayerSailor Veteran(Player player)
        {
            PlayerSailor sailor = player.World.Crew.CallUp(player, 1, SailorStationId.BridgeStation);
            // The last row of the upgrade table.
            sailor.Experience = player.World.Tables.Sailors.Upgrades.Last().RequiredExperience;
            return sailor;
        }
    }

    private ExpeditionData Expedition(int id) => _server.Server.World.Tables.Load(ExpeditionTables.Read).Single(entry => entry.Id == id);

    private long Count(string item) => _player.Count(_server.Id(item));

    /// <summary>
    /// Single throws unless the player owns exactly one ship of the type, so a test has to give a
    /// missing ship first.
    /// </summary>
    private PlayerShip Ship(string type) => _player.Ships.Single(ship => ship.PiShipId == _server.Id(type));

    /// <summary>
    /// For work inside OnServer, where the ship found must be the one in the world's own record if
    /// a change is to count.
    /// </summary>
    private PlayerShip Ship(Player player, string type) => player.Ships.Single(ship => ship.PiShipId == _server.Id(type));

    private void OnServer(Action<Player> work) =>
        _server.Server.World.Do(
            _player.Id,
            player =>
            {
                work(player);
                return true;
            }
        );

    /// <summary>
    /// Ids are sent in the order given and doubles are kept, which the test of refusals needs.
    /// </summary>
    private BeginExpeditionResponse Begin(int expedition, params string[] ships)
    {
        var request = new BeginExpeditionRequest { ExpeditionId = expedition };
        request.PlayerShipIds.AddRange(ships.Select(type => Ship(type).Id));
        return _player.Call<BeginExpeditionResponse>("Expedition.BeginExpedition", request);
    }

    private ExpeditionyRewardResponse Collect(int expedition) =>
        _player.Call<ExpeditionyRewardResponse>("Expedition.ReceiveExpeditionyReward", new ProtoInt32 { Value = expedition });
}
