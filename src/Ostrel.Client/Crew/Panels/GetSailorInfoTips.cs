using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Welcomes new sailors, or celebrates a new talent.</summary>
public sealed class GetSailorInfoTips : Component
{
    public Label Title = null!;
    public Node grid = null!;
    public Template Recruit = null!;
    public SailorSkillItem sailorSkillItem = null!;

    public static GetSailorInfoTips? Show() => UiRoot.Open<GetSailorInfoTips>("GetSailorInfoTips");

    public void SetData(IEnumerable<PlayerSailor> sailors) =>
        grid.FillRows(Recruit, sailors, static (tile, sailor) => tile.Need<SailorTile>().Show(sailor));

    public void SetData(int talentId)
    {
        Title.Key = "crew_new_talent";
        sailorSkillItem.Node.Active = true;
        sailorSkillItem.SetData(SailorManager.Rules.Talents[talentId].Levels[0]);
    }

    private void OnConfirm() => Node.Destroy();
}
