using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Keeps the summaries that the player has not looked at, and opens the screen that is due for them.</summary>
public static class BattleSummarizeController
{
    /// <summary>The match that has just ended; 0 from the start of the next one.</summary>
    public static long LastEndBattleInstanceId
    {
        get => BattleSession.Current.LastEndBattleInstanceId;
        set => BattleSession.Current.LastEndBattleInstanceId = value;
    }

    /// <summary>The newest last. The list ends with the login.</summary>
    public static List<BattleSummarize> BattleSummarizeList => BattleSession.Current.Summaries;

    /// <summary>The summary of the match that has just ended; null before it arrives and after it was shown.</summary>
    public static BattleSummarize? LastEnded =>
        LastEndBattleInstanceId is not 0 and long id ? BattleSummarizeList.Find(summary => summary.BattleInstanceId == id) : null;

    /// <summary>In a battle scene: the MVP screen and then the result. In the hub: a brief report of the newest summary.</summary>
    public static void CheckSummarize()
    {
        if (GameScene.Instance is not null && Engine.Current.Singles.Get<LadderSummarizePanel>() is null && LastEnded is { } ended)
            BattleMvpPanel.Show()?.SetData(ended, () => ShowResult(ended));
        if (BattleSummarizeList.Count > 0 && SceneLoader.loadedSceneName == SceneLoader.Main)
            PromptQueue.OfScene().Add(OpenReport);
    }

    public static void RemoveSummarize(BattleSummarize summarize) => BattleSummarizeList.Remove(summarize);

    /// <summary>It leaves by itself, so nothing else may cover it meanwhile.</summary>
    private static BriefBattleReport? OpenReport()
    {
        if (BattleSummarizeList is not [.., var newest])
            return null;
        BriefBattleReport? report = UiRoot.Open<BriefBattleReport>("BriefBattleReport");
        report?.SetData(newest);
        return report;
    }

    private static void ShowResult(BattleSummarize summary)
    {
        RemoveSummarize(summary);
        LadderSummarizePanel.Open()?.SetData(summary, delay: false, isBrieBattle: false);
    }
}
