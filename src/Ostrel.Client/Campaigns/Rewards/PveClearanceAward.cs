using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Announces that a campaign is cleared at a degree, or has opened.</summary>
public sealed class PveClearanceAward : Component
{
    public Label labTitle = null!,
        labNumber = null!,
        labMapName = null!,
        labMapType = null!;
    public Picture sprMapBg = null!;
    public Node battleClear = null!,
        battleUnlock = null!;

    public static void Queue(CampaignData_t campaign, Degree degree, bool isCleared) =>
        PromptQueue
            .OfScene()
            .Add(() =>
            {
                var panel = UiRoot.Open<PveClearanceAward>("PveClearanceAward");
                panel?.SetData(campaign, degree, isCleared);
                return panel;
            });

    public void OnBtnClose() => Node.Destroy();

    private void SetData(CampaignData_t campaign, Degree degree, bool isCleared)
    {
        labTitle.Key = isCleared ? "pvebattleClear" : "pvebattleUnlock";
        (labNumber.Text, labMapName.Key, labMapType.Text) = (campaign.Chapter(), campaign.Name, degree.Name());
        sprMapBg.Texture = CampaignLook.CardOf(campaign);
        (battleClear.Active, battleUnlock.Active) = (isCleared, !isCleared);
    }
}
