using Ostrel.Rules.Players;
using Ostrel.Server.Fleets;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Captains;

/// <summary>
/// The game's own captains, so that one person alone finds friends and rivals. They are players like all others, but have no
/// account. A new server signs them on while the first players arrive.
/// </summary>
public sealed class ComputerCaptains(GameWorld world, ServerSettings settings) : IDisposable
{
    private readonly CancellationTokenSource _ended = new();
    private volatile Captain[] _all = [];

    /// <summary>Those who have signed on, from the lowest rank to the highest. All of them once <see cref="Ready"/> has ended.</summary>
    public IReadOnlyList<Captain> All => _all;

    public Task Ready { get; private set; } = Task.CompletedTask;

    /// <summary>Null also for one who has not signed on since the server started.</summary>
    public Captain? Find(long playerId) => _all.FirstOrDefault(captain => captain.Id == playerId);

    public static bool Contains(long playerId) => CaptainIds.IsComputer(playerId);

    /// <summary>Each has a present for his friends every third day of the clock, by which gifts are counted.</summary>
    public bool SendsGiftToday(long playerId) =>
        Contains(playerId) && (playerId + DateOnly.FromDateTime(world.Clock.Now).DayNumber) % 3 == 0;

    public void SignOn() => Ready = Task.Run(SignOnAll);

    public void Dispose()
    {
        _ended.Cancel();
        Ready.Wait();
        _ended.Dispose();
    }

    private void SignOnAll()
    {
        List<Captain> captains = world.Tables.Read(
            "SelectComputerCaptains",
            row => new Captain(
                CaptainIds.Of(settings.ServerId, row.GetInt("id")),
                row.GetString("name")!,
                row.GetString("nation")!,
                row.GetInt("rank"),
                row.GetInt("ship_id"),
                row.GetInt("escort_id"),
                row.GetString("fleet_name")!,
                row.GetInt("fleet_badge")
            )
        );
        try
        {
            foreach (Captain captain in captains.TakeWhile(_ => !_ended.IsCancellationRequested))
            {
                // A transaction for each, so that no player waits for all of them.
                world.Do(transaction => transaction.Find(captain.Id) ?? Create(transaction, captain));
                _all = [.. _all, captain];
            }
            foreach (IGrouping<string, Captain> fleet in _all.Where(captain => captain.Fleet.Length > 0).GroupBy(captain => captain.Fleet))
                world.Do(transaction => Gather(transaction, fleet.Key, fleet.OrderByDescending(captain => captain.Rank)));
        }
        catch (Exception error)
        {
            Log.Default.ErrorFormat("the computer captains could not sign on: {0}", error);
        }
    }

    /// <summary>The highest in rank founds the fleet. Who signs on later, after the server was ended meanwhile, joins it.</summary>
    private Fleet Gather(Transaction transaction, string name, IEnumerable<Captain> captains)
    {
        FleetOffice fleets = world.Get<FleetOffice>();
        List<Player> members = [.. captains.Select(captain => transaction[captain.Id])];
        Fleet fleet =
            members.Select(fleets.Of).FirstOrDefault(joined => joined?.Name == name)
            ?? fleets.Found(members[0], name, captains.First().FleetBadge, notice: "", Fleet.Open);
        foreach (Player captain in members.Where(captain => captain.Info.FleetId == 0))
            fleets.Enter(captain, fleet);
        return fleet;
    }

    private Player Create(Transaction transaction, Captain captain)
    {
        transaction.Work.Write("insert into players (id, name) values (@Id, @Name)", new { captain.Id, captain.Name });
        Player player = transaction.Add(captain.Id);
        Orvanta.Common.proto.PlayerInfo info = player.Info;
        info.Id = captain.Id;
        info.Name = captain.Name;
        info.Nation = captain.Nation;
        // His battles go back to the season before this one.
        SeasonCalendar calendar = world.Get<SeasonCalendar>();
        info.CreatedAt = calendar.SeasonOf(Math.Max(1, calendar.Season.Id - 1)).Begin;
        player.Items.Set("rank", captain.Rank);
        player.Items.Set("experience", world.Get<Players.Ranks>().ExperienceOf(captain.Rank));
        ReadyShips ships = world.Get<ReadyShips>();
        ships.Commission(player, world.Tables.Catalogue.ShipsById[captain.EscortType]);
        world.Harbour.Equip(player, ships.Commission(player, world.Tables.Catalogue.ShipsById[captain.FlagshipType]).Id);
        return player;
    }
}
