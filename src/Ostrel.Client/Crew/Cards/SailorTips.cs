/*
 * Opens a tip through TipsManmager and fills it from one PlayerSailor in SetData. An offered
 * sailor gets the detail text of his career record, and one who is not offered gets his
 * proficiency in its place. The skill grid and the talent are hidden when he has none.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Tells all about a sailor, the player's own or one of the catalogue, that a card has no room for.</summary>
public sealed class SailorTips : Tip
{
    public SailorHead Head = null!;
    public SailorProperty Proficiency = null!;
    public Label Offer = null!,
        Job = null!;
    public Node Grid = null!;
    public Template Property = null!;
    public SailorSkillItem Skill = null!;

    public static void ShowSailorInfoTips(PlayerSailor sailor) => TipsManmager.Show<SailorTips>(tip => tip.SetData(sailor));

    private void SetData(PlayerSailor sailor)
    {
        Head.Show(sailor);
        Proficiency.Node.Active = !sailor.IsOffered;
        Offer.Node.Active = sailor.IsOffered;
        if (sailor.IsOffered)
            Offer.Key = SailorManager.Careers.Records[sailor.SailorTemplateId].sailorDetail;
        else
            Proficiency.ShowProficiency(sailor);
        Job.Text = sailor.Job().Stations();
        Grid.Active = Grid.FillRows(Property, sailor.Skills(), static (row, skill) => row.Need<PropertyItem>().SetData(skill)).Count > 0;
        // The rows must exist before they can be laid out, so this follows FillRows.
        Grid.Need<Table>().Arrange();
        Skill.Node.Active = sailor.TalentLevel() is not null;
        if (sailor.TalentLevel() is { } talent)
            Skill.SetData(talent);
    }
}
