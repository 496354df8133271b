using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Trades a sailor's talent for a random other one.</summary>
public sealed class SailorTalentResetPanel : SailorPrompt
{
    public SailorSkillItem sailorSkillItem = null!;
    public Node Odds = null!,
        Chances = null!,
        Cost = null!;
    public Template Chance = null!;
    public Label Text = null!;
    public Button btnReset = null!;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorTalentResetPanel>("SailorTalentResetPanel")?.SetData(sailor);

    protected override void Fill()
    {
        sailorSkillItem.SetData(Sailor.TalentLevel()!, Localized.Text("crew_lost"));
        btnReset.CanPress = Chances.Active = Cost.Active = SailorSkillItem.ShowOdds(Odds, Chance, Sailor) > 0;
        Text.Key = btnReset.CanPress ? "TALENT_RESET_DESC_CONTENT" : "crew_no_other_talent";
        Price.Show(SailorManager.Prices.ResetTalent(Sailor, SailorManager.Offers));
    }

    protected override void Buy() => Crew.ResetTalent(Sailor, Close);
}
