using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Orvanta.Common.Battle;

/// <summary>The types of events that make changes of sailors cheaper.</summary>
public enum CrewDiscount
{
    sailorTransNation = 35,
    sailorResetTalent = 36,
    sailorTransfer = 37,
    sailorTalentUpgrade = 38,
}

/// <summary>
/// What changes of sailors cost. Prices grow with each repeat, and the last one holds for all later ones. Sailors rented for a season
/// pay with that season's points.
/// </summary>
public sealed class CrewPrices(TableSource rows, ItemCatalogue catalogue, SailorSkillManager sailors, SailorCareers careers)
{
    private readonly ILookup<long, Step> _talents = rows("GetSailorTalentResetProto")
        .Select(row => (Quality: row.GetInt("quality") - 1, Step: Step.Read(row)))
        .ToLookup(row => row.Quality, row => row.Step);

    private readonly Step[] _nations = [.. rows("GetSailorNationResetProto").Select(Step.Read)];

    private readonly Dictionary<long, List<PlayerItem>> _refunds = rows("GetSailoRecoveryProto")
        .ToDictionary(row => row.GetInt("quality"), row => Util.DeserializeItems(row.GetString("recovery_items")));

    public PlayerItem FirstJob => Of(FixedItemIds.Diamond, sailors.SailorResetTitleCost);

    public PlayerItem Wake(PlayerSailor sailor) => At(_talents[careers.QualityOf(sailor)], 0, sailor, Pricing.FullPrice);

    /// <param name="resets">In place of the number that the sailor has had.</param>
    public PlayerItem ResetTalent(PlayerSailor sailor, EventOffers offers, int? resets = null) =>
        At(
            _talents[careers.QualityOf(sailor)],
            (resets ?? sailor.TalentResetCount) + 1,
            sailor,
            Percent(offers, CrewDiscount.sailorResetTalent)
        );

    /// <summary>
    /// Brings the price of another talent back to the first one. Better sailors pay more, as for the talents themselves. Null until
    /// the price has risen as far as it does; sailors rented for a season are gone before that matters.
    /// </summary>
    public PlayerItem? CleanTalentResetCount(PlayerSailor sailor) =>
        sailor.TalentResetCount + 1 >= sailors.SailorTalentNoticeResetCount
        && !sailor.SeasonPassExclusive
        && sailors.CleanTalentResetCountPrice is { } price
            ? Of(price.Id, price.Value * (careers.QualityOf(sailor) + 1))
            : null;

    public PlayerItem Nation(PlayerSailor sailor, EventOffers offers) =>
        At(_nations, sailor.NationResetCount, sailor, Percent(offers, CrewDiscount.sailorTransNation));

    public PlayerItem ChangeJob(PlayerSailor sailor, EventOffers offers)
    {
        SailorTemplate job = careers.JobOf(sailor);
        return Of(job.TransferCostItemId, job.TransferCostItemCount, Percent(offers, CrewDiscount.sailorTransfer));
    }

    /// <param name="level">The level that the talent has now.</param>
    public PlayerItem ImproveTalent(PlayerSailor sailor, SailorTalentLevel level, EventOffers offers)
    {
        (long item, long amount) = SeasonPoints(sailor) is { } points
            ? (points, level.SeasonPassPoint)
            : (level.UpgradeRequiredItems[0].Id, level.UpgradeRequiredItems[0].Value);
        return Of(
            item,
            amount,
            Percent(offers, item == FixedItemIds.Gold ? CrewDiscount.sailorTransfer : CrewDiscount.sailorTalentUpgrade)
        );
    }

    /// <summary>Each unit of it gives <see cref="SailorSkillManager.ExchangeProficiencyRate"/> proficiency.</summary>
    public PlayerItem Practice(PlayerSailor sailor, long units) =>
        Of(SeasonPoints(sailor) ?? catalogue.ItemsByKey["battle_experience"].Id, units);

    /// <summary>What a dismissed sailor gives back, by the quality of his job.</summary>
    public IReadOnlyList<PlayerItem> Refund(PlayerSailor sailor) =>
        sailor.SeasonPassExclusive ? [] : _refunds.GetValueOrDefault(careers.JobOf(sailor).Quality) ?? [];

    private static long Percent(EventOffers offers, CrewDiscount type) => offers.ValueOf((long)type, 0, Pricing.FullPrice);

    private static PlayerItem Of(long item, long amount, long percent = Pricing.FullPrice) =>
        new() { Id = item, Value = percent == Pricing.FullPrice ? amount : amount * percent / Pricing.FullPrice };

    private PlayerItem At(IEnumerable<Step> steps, int index, PlayerSailor sailor, long percent)
    {
        Step step = steps.Take(index + 1).Last();
        return SeasonPoints(sailor) is { } points ? Of(points, step.SeasonPoints) : Of(step.Item, step.Amount, percent);
    }

    private long? SeasonPoints(PlayerSailor sailor) =>
        sailor.SeasonPassExclusive ? catalogue.ItemsByKey.GetValueOrDefault($"season_pass_point_{sailor.SeasonPassNumber}")?.Id : null;

    private sealed record Step(long Item, long Amount, long SeasonPoints)
    {
        public static Step Read(IRow row) => new(row.GetInt("item_id"), row.GetInt("item_value"), row.GetInt("season_pass_point"));
    }
}
