using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Campaigns;

/// <summary>A scene in which campaign battles are chosen. It takes over the way back, and claims a reward that is due.</summary>
public abstract class ChartScene : Component
{
    public GameTopBar GameTopBar = null!;

    public abstract void OnLeftButtonClicked();

    protected override void OnStarted()
    {
        LoadingScreen.Instance.Hide();
        GameTopBar.SetMenuName("GameSingle");
        GameTopBar.On_LeftButtonClicked = OnLeftButtonClicked;
        UserData.Instance.SendEnterSceneToServer(SceneId.CampaignScene);
        // The harbour is covered, and the hub switches its camera on again. Without a harbour the player comes from a battle.
        if (UIBackgroundScene.Instance is { } harbour)
            harbour.SetBgCameraEnable(false);
        else
            GameSoundManager.Instance.PlayRandomNationBGM();
        PVEManager.Instance.ReportLeftResult();
        Run(FollowDays());
        ChapterReward.ClaimNext();
    }

    /// <summary>Each day renews the entries of hard battles. One may have begun during a battle.</summary>
    private static IEnumerable<Wait> FollowDays()
    {
        while (true)
        {
            PVEManager.FetchProgress();
            yield return DayRollOver.AwaitNext();
        }
    }

    protected override void OnDestroyed() => GameTopBar.On_LeftButtonClicked = null;
}
