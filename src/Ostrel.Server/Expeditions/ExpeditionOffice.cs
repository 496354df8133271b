/*
 * Runs an expedition from its start to its pay. Begin checks the request, stores a Voyage with the
 * player and marks the ships with the expedition's id; FinishNow can end the wait for diamonds;
 * Collect removes the finished voyage, frees the ships and hands each drawn award to Pay. A voyage
 * is found by its expedition id, so Begin refuses a second one of the same expedition. Nothing
 * here runs when the time is up: the voyage waits for Collect.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Expeditions;
using Ostrel.Rules.Ships;
using Ostrel.Server.Players;
using Ostrel.Server.Ships;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;
using static Orvanta.Common.proto.ItemChangedReason;

namespace Ostrel.Server.Expeditions;

/// <summary>Sends ships on expeditions, and pays once they are back.</summary>
public sealed class ExpeditionOffice(GameWorld world, Ranks ranks)
{
    /// <summary>Of each of an expedition's random awards.</summary>
    private const double FindChance = 0.5;

    private readonly ExpeditionRules _rules = new(
        world.Tables.Load(ExpeditionTables.Read),
        world.Tables.Options[ExpeditionRules.Option],
        world.Tables.Catalogue,
        world.Tables.Sailors
    );

    private long Now => world.Clock.UnixNow;

    public static PlayerExpeditions Read(Player player)
    {
        var list = new PlayerExpeditions();
        list.expeditions.AddRange(player.Get<Voyages>().Running.Select(voyage => voyage.ToMessage()));
        return list;
    }

    /// <summary>
    /// Changes start only after the last refusal, so a refused request leaves voyages and ships as
    /// they were.
    /// </summary>
    public BeginExpeditionResponse Begin(Player player, BeginExpeditionRequest request)
    {
        ExpeditionData expedition = _rules.GetExpeditionById(request.ExpeditionId) ?? throw new Refusal(Constants.ExpeditionInvalidId);
        List<Voyage> running = player.Get<Voyages>().Running;
        if (_rules.MissingBattle(expedition.CampaignId, player.Get<PlayerCampaignBattles>()) != 0)
            throw new Refusal(Constants.ExpeditionCampaignError);
        if (!ranks.HasOpened(player, "Expedition") || running.Exists(voyage => voyage.ExpeditionId == expedition.Id))
            throw new Refusal(Constants.ExpeditionCannotJoin);
        if (running.Count >= world.Vip.Privilege(player, PrivilegeId.ExpeditionTeamCount))
            throw new Refusal(Constants.ExpeditionTeamCountFull);
        // An id sent twice counts once, so the same ship can't fill two places: the count below
        // then falls short. A ship that isn't free ends the call within FreeShip.
        List<PlayerShip> ships = [.. request.PlayerShipIds.Distinct().Select(id => FreeShip(player, id))];
        if (ships.Count != expedition.ShipCount)
            throw new Refusal(Constants.ExpeditionShipCountMismatch);
        // At least one ship in port must stay behind.
        if (!player.Ships.Exists(ship => ShipReserve.IsInPort(ship) && !ships.Contains(ship)))
            throw new Refusal("server_last_ship");
        Squadron squadron = _rules.Muster(ships, id => player.Get<PlayerSailors>().Sailors.Find(sailor => sailor.PlayerSailorId == id));
        // ShipsFor leaves out ships that don't suit, so a result shorter than the choice means
        // that one of them doesn't.
        if (!ExpeditionRules.MeetsConditions(expedition, squadron) || _rules.ShipsFor(expedition, ships, Now).Count != ships.Count)
            throw new Refusal(Constants.ExpeditionCheckConditionFailed);

        var started = new Voyage(
            request.ExpeditionId,
            ships.ConvertAll(ship => ship.Id),
            Now,
            _rules.BigSuccessChance(expedition, squadron),
            ExpeditionRules.EarnsSpecialAward(expedition, squadron)
        );
        // EndTime isn't a parameter of the record and would stay 0; TimeLeft also takes the
        // longest wait from EndTime minus StartTime.
        started.EndTime = started.StartTime + expedition.Duration;
        running.Add(started);
        Assign(player, ships, request.ExpeditionId);
        return new BeginExpeditionResponse { Success = true, Expedition = started.ToMessage() };
    }

    /// <summary>
    /// Only shortens the wait; the reward still has to be fetched by Collect.
    /// </summary>
    public void FinishNow(Player player, int expeditionId)
    {
        Voyage voyage = VoyageOf(player, expeditionId);
        long left = voyage.TimeLeft(Now);
        if (left == 0)
            throw new Refusal(Constants.ExpeditionFinished);
        long cost = _rules.DirectFinishCost(left) ?? throw new Refusal(Constants.ExpeditionNotFinish);
        player.Items.Take(world.Tables.ItemId("diamond"), cost, ReasonExpedition, Constants.ExpeditionCostNotEnough);
        // Set after the payment, so the wait lasts if Take refuses.
        voyage.EndTime = Now;
    }

    public ExpeditionyRewardResponse Collect(Player player, int expeditionId)
    {
        Voyage voyage = VoyageOf(player, expeditionId);
        if (voyage.TimeLeft(Now) > 0)
            throw new Refusal(Constants.ExpeditionNotFinish);
        // Removed before the awards are given, so that a voyage pays once.
        player.Get<Voyages>().Running.Remove(voyage);
        // Ships the player no longer has are dropped; the others come home and can earn the
        // experience.
        List<PlayerShip> ships = [.. voyage.ShipIds.Select(player.FindShip).OfType<PlayerShip>()];
        Assign(player, ships, 0);

        // The chance is in per cent and NextDouble stays below 1: at 30, draws under 0.3 win; at 0
        // none does, at 100 each does.
        var reply = new ExpeditionyRewardResponse
        {
            Success = true,
            ExpeditionId = expeditionId,
            BigSuccess = world.Random.NextDouble() * 100 < voyage.BigSuccessChance,
        };
        foreach (PlayerItem award in DrawAwards(voyage))
            reply.Items.Add(Pay(player, ships, award, reply.BigSuccess));
        world.Count(player, GoalKind.Expedition);
        return reply;
    }

    private static Voyage VoyageOf(Player player, int expeditionId) =>
        player.Get<Voyages>().Running.Find(voyage => voyage.ExpeditionId == expeditionId) ?? throw new Refusal(Constants.ExpeditionCanJoin);

    private static void Assign(Player player, List<PlayerShip> ships, int expeditionId)
    {
        foreach (PlayerShip ship in ships)
        {
            ship.ExpeditionId = expeditionId;
            player.ShipChanged(ship);
        }
    }

    private PlayerShip FreeShip(Player player, long id)
    {
        PlayerShip ship = player.FindShip(id) ?? throw new Refusal(Constants.ExpeditionInvalidShip);
        // The reason itself is the code of the refusal; null means that the ship may go.
        return ExpeditionRules.ReasonAgainst(ship, Now) is { } reason ? throw new Refusal(reason) : ship;
    }

    /// <summary>An expedition that an update has removed pays nothing, but its ships come home.</summary>
    private List<PlayerItem> DrawAwards(Voyage voyage) =>
        _rules.GetExpeditionById(voyage.ExpeditionId) is { } expedition
            ?
            [
                .. expedition.BaseAward,
                .. expedition.RandomAward.Where(_ => world.Random.NextDouble() < FindChance),
                .. voyage.EarnsSpecialAward ? expedition.SpecialAward : [],
            ]
            : [];

    /// <summary>Each ship gets the whole ship experience. A big success doubles everything but a ship.</summary>
    private PlayerItem Pay(Player player, List<PlayerShip> ships, PlayerItem award, bool isBigSuccess)
    {
        // A new item, so that doubling leaves the award of the tables as it is. A value of 50
        // becomes 100 on a big success, but stays 50 without one.
        var paid = new PlayerItem
        {
            Id = award.Id,
            Value = award.Value * (isBigSuccess && !world.Tables.Catalogue.Items[award.Id].IsShip ? 2 : 1),
            Duration = award.Duration,
        };
        // Ship experience isn't given as an item: with 100 to pay and two ships back, each gets
        // 100, while the reply shows 100 once.
        if (paid.Id != world.Tables.ItemId("ship_experience"))
            return world.Grants.Give(player, paid, ReasonExpedition);
        ships.ForEach(ship => Shipyard.ChangeExperience(player, ship, paid.Value, ReasonExpedition));
        return paid;
    }
}
