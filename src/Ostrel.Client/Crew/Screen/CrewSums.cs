/*
 * Totals a crew's skills and talents by their shown name, once for the sailors proficient enough
 * to count now and once for everybody. Show gathers the crew from the ship's slots, Skills adds
 * shares while Talents takes the highest, and ShowSum writes each result to a row. The gap between
 * the two totals is what stands in brackets, and it also switches on the note.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>What a ship's sailors add up to in battle. What their proficiency does not yet allow stands in brackets.</summary>
public sealed class CrewSums : Component
{
    public Node Rows = null!,
        None = null!,
        PendingNote = null!;
    public Template Row = null!;

    public void Show(PlayerShip ship)
    {
        // A slot whose sailor has no record yields null, which OfType drops.
        PlayerSailor[] crew =
        [
            .. ship
                .SailorSlots.OrderBy(slot => slot.Index)
                .Select(slot => SailorManager.Instance.GetSailor(slot.PlayerSailorId))
                .OfType<PlayerSailor>()
                .Where(sailor => !SailorManager.HasExpired(sailor)),
        ];
        List<Sum> sums = [.. Skills(ship, crew), .. Talents(ship, crew)];
        Rows.FillRows(Row, sums, ShowSum, None);
        // Exact comparison of doubles works here: if the whole crew counts, both totals come from
        // the same numbers in the same order.
        PendingNote.Active = sums.Exists(sum => sum.All != sum.Now);
    }

    private static bool Counts(PlayerSailor sailor) => SailorManager.Rules.IsProficient(sailor);

    /// <summary>What a sailor improves is left out where the ship lacks it.</summary>
    private static HashSet<long> PropertiesOf(PlayerShip ship) =>
        UserData.GetPlayerShipProperties(ship).Items.Where(property => property.Value != 0).Select(property => property.Id).ToHashSet();

    /// <summary>Skills add up.</summary>
    private static IEnumerable<Sum> Skills(PlayerShip ship, PlayerSailor[] crew)
    {
        // Shares of 0.02 from a proficient sailor and 0.03 from an untrained one give 0.02 now and
        // 0.05 in all, so 0.03 is pending.
        ShipProto type = SailorManager.TypeOf(ship);
        HashSet<long> present = PropertiesOf(ship);
        return crew.SelectMany(sailor => sailor.Skills(), (sailor, skill) => (Sailor: sailor, Value: skill))
            .Where(entry => entry.Value.WorksOn(type) && present.Contains(entry.Value.Skill.Effect.ShipProperyId))
            .GroupBy(entry => entry.Value.Property)
            .Select(same => new Sum(
                same.Key,
                same.Where(entry => Counts(entry.Sailor)).Sum(entry => entry.Value.Share),
                same.Sum(entry => entry.Value.Share)
            ));
    }

    /// <summary>Of equal talents only the strongest counts.</summary>
    private static IEnumerable<Sum> Talents(PlayerShip ship, PlayerSailor[] crew)
    {
        // An untrained sailor enters the first maximum as 0. With 0.05 trained and 0.08 untrained,
        // 0.05 counts now and only the missing 0.03 is pending.
        HashSet<long> present = PropertiesOf(ship);
        return crew.Where(sailor => sailor.TalentLevel() is not null && present.Contains(sailor.TalentKind()!.PropertyId))
            .GroupBy(sailor => Localized.Text(sailor.TalentKind()!.I18NName))
            .Select(same => new Sum(
                same.Key,
                same.Max(sailor => Counts(sailor) ? sailor.TalentLevel()!.Share : 0),
                same.Max(sailor => sailor.TalentLevel()!.Share)
            ));
    }

    private static void ShowSum(Node row, Sum sum)
    {
        row.Part<Label>("Property").Text = sum.Name;
        row.Part<Label>("Value").Text =
            (sum.Now != 0 ? CrewTexts.Good(CrewTexts.Percent(sum.Now)) : "")
            + (sum.All != sum.Now ? $" ({CrewTexts.Percent(sum.All - sum.Now)})" : "");
    }

    private sealed record Sum(string Name, double Now, double All);
}
