/*
 * Fills a tip from one sailor: heading, proficiency, stations, skills and talent.
 * ShowSailorInfoTips opens it through the tips manager and passes the sailor on to SetData.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Tells all about one of the player's sailors that a card has no room for.</summary>
public sealed class SailorInfoTips : Tip
{
    public SailorHead Head = null!;
    public SailorProperty Proficiency = null!;
    public Label labType = null!;
    public Node grid = null!;
    public Template Property = null!;
    public SailorSkillItem sailorSkillItem = null!;

    public static void ShowSailorInfoTips(PlayerSailor sailor) => TipsManmager.Show<SailorInfoTips>(tip => tip.SetData(sailor));

    private void SetData(PlayerSailor sailor)
    {
        Head.Show(sailor);
        Proficiency.ShowProficiency(sailor);
        labType.Text = sailor.Job().Stations();
        // The number of rows made decides whether the grid shows, so a sailor without skills
        // leaves no empty block.
        grid.Active = grid.FillRows(Property, sailor.Skills(), static (row, skill) => row.Need<PropertyItem>().SetData(skill)).Count > 0;
        grid.Need<Table>().Arrange();
        // Without a talent level the talent block is hidden and SetData is not called on it.
        sailorSkillItem.Node.Active = sailor.TalentLevel() is not null;
        if (sailor.TalentLevel() is { } talent)
            sailorSkillItem.SetData(talent);
    }
}
