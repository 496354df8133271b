/*
 * Announces through the scene's prompt queue either that a campaign is cleared at a degree or that
 * it has opened there. Queue only adds a callback; the panel is created and filled when the queue
 * runs it, and the close button destroys it.
 */
using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Announces that a campaign is cleared at a degree, or has opened.</summary>
public sealed class PveClearanceAward : Component
{
    public Label Title = null!,
        Number = null!,
        MapName = null!,
        MapType = null!;
    public Picture MapPicture = null!;
    public Node Cleared = null!,
        Unlocked = null!;

    public static void Queue(CampaignData_t campaign, Degree degree, bool isCleared) =>
        PromptQueue
            .OfScene()
            .Add(() =>
            {
                // The panel may come back null; it is then not filled, and the queue is handed the
                // null.
                PveClearanceAward? panel = UiRoot.Open<PveClearanceAward>("PveClearanceAward");
                panel?.SetData(campaign, degree, isCleared);
                return panel;
            });

    public void OnBtnClose() => Node.Destroy();

    private void SetData(CampaignData_t campaign, Degree degree, bool isCleared)
    {
        Title.Key = isCleared ? "pvebattleClear" : "pvebattleUnlock";
        (Number.Text, MapName.Key, MapType.Text) = (campaign.Chapter(), campaign.Name, degree.Name());
        MapPicture.Texture = CampaignLook.CardOf(campaign);
        (Cleared.Active, Unlocked.Active) = (isCleared, !isCleared);
    }
}
