using Keel;
using Ostrel.Client.Hub;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The scene of the campaigns. It shows their cards, or the chart of the one that was chosen.</summary>
public sealed class PveSelectMapScene : Component
{
    public SelectMapPanel selectMapPanle = null!;

    /// <summary>Holds the three areas.</summary>
    public Node Map = null!;
    public PveSelectMapLeft left = null!;
    public PveSelectMapRight right = null!;
    public PveSelectMapBottom bottom = null!;
    public GameTopBar gameTopBar = null!;

    /// <summary>Null while the cards are shown.</summary>
    public CampaignData_t? curCampaignDataT { get; private set; }

    public void OnLeftButtonClicked()
    {
        if (curCampaignDataT != null)
            ShowCampaign(null);
        else if (UIBackgroundScene.Instance is null)
            GameManager.ShareManager().TranslateLevel(SceneLoader.Main);
        else
            GameUtil.ShowShipYardSceneMenu(MainUIMenu.BattleModeSelect);
    }

    protected override void OnStarted()
    {
        LoadingScreen.Instance.Hide();
        GameTopBar.On_LeftButtonClicked = OnLeftButtonClicked;
        UserData.Instance.SendEnterSceneToServer(SceneId.CampaignScene);
        // The harbour is covered, and the hub switches its camera on again. Without a harbour the player comes from a battle.
        if (UIBackgroundScene.Instance is { } harbour)
            harbour.SetBgCameraEnable(false);
        else
            GameSoundManager.Instance.PlayRandomNationBGM();
        ShowCampaign(PVEManager.Instance.TakeCampaignLastPlayed());
        ChapterReward.ClaimNext(this);
    }

    protected override void OnDestroyed() => GameTopBar.On_LeftButtonClicked = null;

    private void OnCampaignChosen(CampaignData_t campaign) => ShowCampaign(campaign);

    private void ShowCampaign(CampaignData_t? campaign)
    {
        curCampaignDataT = campaign;
        (selectMapPanle.Node.Active, Map.Active) = (campaign is null, campaign != null);
        (campaign is null ? selectMapPanle.Node : Map).Need<TweenAlpha>().Restart();
        gameTopBar.SetMenuName(campaign?.Name ?? "GameSingle");
        if (campaign != null)
            left.ShowMapNodes(campaign, ChartMemory.DegreeOf(campaign));
    }

    private void OnBattleSelected(CampaignBattleNodeData_t battle)
    {
        PVEManager.Instance.CurrentBattleId = battle.Id;
        right.SetData(battle);
        bottom.InitAllShips(battle);
    }
}
