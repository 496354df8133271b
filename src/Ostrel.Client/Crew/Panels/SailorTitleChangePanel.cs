using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>
/// Takes a sailor back to the first job of his department, from where he can take another branch. A stationed one leaves his station.
/// </summary>
public sealed class SailorTitleChangePanel : SailorPrompt
{
    public Label Tips = null!;
    public Node Lost = null!,
        Leaves = null!;
    public Template Property = null!;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorTitleChangePanel>("SailorTitleChangePanel")?.SetData(sailor);

    protected override void Fill()
    {
        SailorTemplate first = SailorManager.Careers.FirstJobOf(Sailor)!;
        Tips.Text = Localized.Text("sailorTitleQualityTips", first.Name());
        Lost.FillRows(
            Property,
            Sailor.Job().Skills.Except(first.Skills),
            (row, skill) =>
                row.Need<PropertyItem>()
                    .SetData(SkillValue.Of(skill, PlayerSailorExtension.Level(Sailor)), Localized.Text("crew_lost"), "danger")
        );
        Leaves.Active = Sailor.HasStation;
        Price.Show(SailorManager.Prices.FirstJob);
    }

    protected override void GiveUp() { }

    protected override void Buy() => ChangeAshore(failed => Crew.ResetTitle(Sailor, Close, failed));
}
