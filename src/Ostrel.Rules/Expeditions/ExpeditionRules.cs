using System.Text.Json.Nodes;
using Orvanta.Common.Battle;
using Ostrel.Rules.Calendar;
using Ostrel.Rules.Campaigns;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;

namespace Ostrel.Rules.Expeditions;

/// <summary>Who may sail, how well it may go, and what haste costs. Screens and server both ask here, so they agree.</summary>
/// <param name="config">The option <see cref="Option"/>; a missing number is 0.</param>
public sealed class ExpeditionRules(List<ExpeditionData> expeditions, string? config, ItemCatalogue catalogue, SailorSkillManager crew)
{
    public const string Option = "expedition_config";

    private readonly JsonObject _config = RuleJson.ParseObject(config, Option);

    public double DirectFinishExpeditionDimond => _config.NumberOr("direct_finish_expedition_dimond");

    /// <summary>In seconds.</summary>
    public double DirectFinishExpeditionUnit => _config.NumberOr("direct_finish_expedition_unit");

    public double ShipLeveRate => _config.NumberOr("ship_level_rate");

    public double SailorLevelRate => _config.NumberOr("sailor_level_rate");

    /// <summary>The key of the error that keeps a ship at home; null if she may sail.</summary>
    public static string? ReasonAgainst(PlayerShip ship, long now) =>
        ship.Status != ShipStatus.Normal || ship.ExpiredAt != 0 ? Constants.ExpeditionInvalidShip
        : ship.IsInBattle(now) ? Constants.ExpeditionShipLocked
        : ship.ExpeditionId != 0 ? Constants.ShipInExpedition
        : ship.RepairGold != 0 ? Constants.ExpeditionShipNotRepaired
        : null;

    /// <summary>Milliseconds until the ships are back.</summary>
    public static long TimeLeft(PlayerExpedition voyage, long now) =>
        Waits.Left(voyage.EndTime, now, longest: voyage.EndTime - voyage.CreateAt);

    public static bool MeetsConditions(ExpeditionData expedition, Squadron squadron) =>
        squadron.Ships.Count > 0 && expedition.BaseConditions.TrueForAll(condition => condition.IsMetBy(squadron));

    /// <summary>Only conditions that name ships count, and of several the last.</summary>
    public static bool EarnsSpecialAward(ExpeditionData expedition, Squadron squadron) =>
        expedition.SpecialConditions.FindLast(special => special.Condition is ExpeditionConditionSpeifiedShipData)?.IsMetBy(squadron)
        == true;

    public ExpeditionData? GetExpeditionById(long id) => expeditions.Find(expedition => expedition.Id == id);

    public List<ExpeditionData> GetExpeditionsByCampaignId(long campaignId) =>
        expeditions.FindAll(expedition => expedition.CampaignId == campaignId);

    /// <summary>The battle that the player must still win to open a campaign's expeditions; 0 if they are open.</summary>
    public long MissingBattle(long campaignId, PlayerCampaignBattles? records)
    {
        long battle = expeditions.Find(expedition => expedition.CampaignId == campaignId)?.CampaignBattleId ?? 0;
        return CampaignProgress.IsPassed(records?.Battles.Find(record => record.CampaignBattleId == battle)) ? 0 : battle;
    }

    /// <summary>The free ships that count towards one of the numbers of ships that an expedition asks for; all, if it asks for none.</summary>
    public List<PlayerShip> ShipsFor(ExpeditionData expedition, List<PlayerShip> ships, long now)
    {
        List<PlayerShip> free = ships.FindAll(ship => ReasonAgainst(ship, now) is null);
        var wanted = expedition.BaseConditions.Select(condition => condition.Condition).OfType<ExpeditionConditionShipCountData>().ToList();
        return wanted.Count == 0 ? free : [.. wanted.SelectMany(kind => free.Where(ship => kind.Counts(TypeOf(ship)))).Distinct()];
    }

    public Squadron Muster(IReadOnlyList<PlayerShip> ships, Func<long, PlayerSailor?> findSailor) =>
        new(
            [.. ships.Select(TypeOf)],
            [
                .. ships
                    .SelectMany(ship => ship.SailorSlots)
                    .Select(slot => findSailor(slot.PlayerSailorId))
                    .OfType<PlayerSailor>()
                    .Select(sailor => (sailor.SailorTitleId, crew.GetSailorLevel(sailor.Experience))),
            ]
        );

    /// <summary>The chance of doubled rewards, in per cent.</summary>
    public float BigSuccessChance(ExpeditionData expedition, Squadron squadron)
    {
        float strength = (float)((squadron.Ships.Sum(ship => ship.Stars) * ShipLeveRate) + (squadron.SailorLevels * SailorLevelRate));
        return expedition.RequireValue <= 0
            ? 0
            : Math.Clamp((strength - expedition.ConditionValue) / expedition.RequireValue * 100, 0, 100);
    }

    /// <summary>The diamonds that end an expedition now: each started unit of time is charged. Null if that is not offered.</summary>
    public long? DirectFinishCost(long millisecondsLeft) =>
        DirectFinishExpeditionUnit > 0
            ? (long)Math.Ceiling(DirectFinishExpeditionDimond * Math.Ceiling(millisecondsLeft / (DirectFinishExpeditionUnit * 1000)))
            : null;

    private ShipProto TypeOf(PlayerShip ship) => catalogue.ShipsById[ship.PiShipId];
}
