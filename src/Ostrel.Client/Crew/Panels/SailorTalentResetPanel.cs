/*
 * Shows the talent that would be lost, the odds of the others and the price, then has
 * SailorManager reset the talent. The sailor must have a talent already. Fill runs on SetData and
 * again whenever sailor info changes, so price and odds follow a reset count that was restored in
 * the panel opened from here.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Trades a sailor's talent for a random other one.</summary>
public sealed class SailorTalentResetPanel : SailorPrompt
{
    private const float MostHeight = 440,
        RowHeight = 128;

    public SailorSkillItem Skill = null!;
    public Widget List = null!;
    public Node Odds = null!,
        Restore = null!;
    public Template Chance = null!;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorTalentResetPanel>("SailorTalentResetPanel")?.SetData(sailor);

    protected override void OnCreated() => this.Observe(SailorManager.SailorInfoChangeNotify, Fill);

    protected override void Fill()
    {
        Skill.SetData(Sailor.TalentLevel()!, Localized.Text("crew_lost"));
        int talents = SailorSkillItem.ShowOdds(Odds, Chance, Sailor);
        // The list grows with its rows up to a limit: 3 talents take 384, while 4 would take 512
        // and are held at 440.
        List.Size = List.Size with { Y = Math.Min(MostHeight, talents * RowHeight) };
        Price.Show(offers => SailorManager.Prices.ResetTalent(Sailor, offers));
        Restore.Active = SailorManager.Prices.CleanTalentResetCount(Sailor) is not null;
    }

    protected override void Buy() => Crew.ResetTalent(Sailor, Close);

    private void OnRestore() => SailorTalentRestorePanel.Show(Sailor);
}
