/*
 * Exchanges units of an item for a sailor's proficiency. Fill sets the limits and a first amount,
 * OnChangeValue previews each amount with its price, and Buy sends the amount chosen.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Turns battle experience, or a rented sailor's season points, into proficiency.</summary>
public sealed class SailorPractice : SailorPrompt
{
    public SailorProperty Proficiency = null!;
    public CountChooser Amount = null!;
    public Label ExperienceRate = null!;
    public NeedRow Readiness = null!;
    public Button Exchange = null!;

    private static long Rate => SailorManager.Rules.ExchangeProficiencyRate;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorPractice>("SailorPractice")?.SetData(sailor);

    protected override void Fill()
    {
        // The price of a single unit also tells which item is paid, and so which stock to count.
        PlayerItem unit = SailorManager.Prices.Practice(Sailor, 1);
        long held = UserData.Instance.GetItem(unit.Id);
        ExperienceRate.Text = Localized.Text("SailorRateTips", Rate, unit.Describe(), CrewTexts.Number(held));
        Amount.Least = 0;
        Amount.Most = (int)Math.Min(held, UnitsUpTo(Crew.GetSailorProficiency(Sailor)));
        // It begins with what his skills need in order to count, and once they do, with what the next talent needs.
        long next = UnitsUpTo(Sailor.ProficiencyToServe());
        // The stock caps the suggestion too. The value is set silently and the preview called by
        // hand, so it is drawn even if the amount did not change.
        Amount.SetSilently(next > 0 ? (int)Math.Min(held, next) : Amount.Most);
        OnChangeValue(Amount.Value);
    }

    protected override void Buy() => Crew.ExchangeProficiency(Sailor, Amount.Value, Close);

    /// <summary>
    /// Rounds up, so that the units reach the target: 25 lacking at a rate of 10 gives (25 + 9) /
    /// 10 = 3. A target already reached gives 0, as does a rate of zero, which would otherwise be
    /// divided by.
    /// </summary>
    private long UnitsUpTo(int proficiency) => Rate > 0 ? (Math.Max(0, proficiency - Sailor.Proficiency) + Rate - 1) / Rate : 0;

    private void OnChangeValue(int units)
    {
        Proficiency.ShowProficiency(Sailor, units * Rate);
        bool counts = Sailor.Proficiency + (units * Rate) >= Sailor.ProficiencyToServe();
        Readiness.Show(Localized.Text(counts ? "crew_ready" : "crew_not_ready", CrewTexts.Number(Sailor.ProficiencyToServe())), counts);
        Price.Show(SailorManager.Prices.Practice(Sailor, units));
        Exchange.CanPress = units > 0;
    }
}
