using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Turns battle experience, or a rented sailor's season points, into proficiency.</summary>
public sealed class SailorPractice : SailorPrompt
{
    public SailorProperty Proficiency = null!;
    public CountChooser Amount = null!;
    public Label labExpRate = null!;
    public NeedRow Readiness = null!;
    public Button btnExchange = null!;

    private static long Rate => SailorManager.Rules.ExchangeProficiencyRate;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorPractice>("SailorPractice")?.SetData(sailor);

    protected override void Fill()
    {
        PlayerItem unit = SailorManager.Prices.Practice(Sailor, 1);
        long held = UserData.Instance.GetItem(unit.Id),
            lacking = Math.Max(0, Crew.GetSailorProficiency(Sailor) - Sailor.Proficiency);
        labExpRate.Text = Localized.Text("SailorRateTips", Rate, unit.Describe(), CrewTexts.Number(held));
        Amount.Least = 0;
        Amount.Most = Rate > 0 ? (int)Math.Min(held, (lacking + Rate - 1) / Rate) : 0;
        Amount.SetSilently(0);
        OnChangeValue(0);
    }

    protected override void Buy() => Crew.ExchangeProficiency(Sailor, Amount.Value, Close);

    private void OnChangeValue(int units)
    {
        Proficiency.ShowProficiency(Sailor, units * Rate);
        bool counts = Sailor.Proficiency + (units * Rate) >= Sailor.ProficiencyToServe();
        Readiness.Show(Localized.Text(counts ? "crew_ready" : "crew_not_ready", CrewTexts.Number(Sailor.ProficiencyToServe())), counts);
        Price.Show(SailorManager.Prices.Practice(Sailor, units));
        btnExchange.CanPress = units > 0;
    }
}
