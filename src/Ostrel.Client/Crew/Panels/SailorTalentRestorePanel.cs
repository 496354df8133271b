/*
 * Sets the present price of a talent reset beside the price at zero resets, and sells the return
 * to the latter. It also names the talents that the player gives up for now. The sailor must have
 * a price for the restoration, which is the condition under which SailorTalentResetPanel shows the
 * way here.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Brings the price of a sailor's next talent back to where it began, for a price of its own.</summary>
public sealed class SailorTalentRestorePanel : SailorPrompt
{
    public PriceLabel CurCost = null!,
        BackCost = null!;
    public Label Later = null!;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorTalentRestorePanel>("SailorTalentRestorePanel")?.SetData(sailor);

    protected override void Fill()
    {
        CurCost.Show(offers => SailorManager.Prices.ResetTalent(Sailor, offers));
        // The same price function, asked as if the sailor had never been reset.
        BackCost.Show(offers => SailorManager.Prices.ResetTalent(Sailor, offers, resets: 0));
        Price.Show(SailorManager.Prices.CleanTalentResetCount(Sailor)!);
        // Talents possible at the present count but not at zero resets. If the odds are A, B, C
        // now and A, B at zero, only C is named; without a difference the label is hidden.
        string[] later =
        [
            .. SailorManager
                .Careers.TalentOdds(Sailor)
                .Select(odds => odds.Talent)
                .Except(SailorManager.Careers.TalentOdds(Sailor, resets: 0).Select(odds => odds.Talent))
                .Select(talent => Localized.Text(talent.I18NName)),
        ];
        Later.Node.Active = later.Length > 0;
        Later.Text = Localized.Text("crew_restore_later", CrewTexts.List(later));
    }

    protected override void Buy() => Crew.CleanTalentResetCount(Sailor, Close);
}
