using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The phases of a match: countdown, fight, a lost link, and the end.</remarks>
public sealed partial class GameScene
{
    public GameStartAndReady CountdownToPrepareTips = null!;

    private IDisposable? _countdownLock,
        _linkLock;
    private bool _alwaysTouchEnabled;

    public void CountdownToPrepare(long startAt)
    {
        Obj_BattleTopMenu.Active = false;
        HideUI();
        _countdownLock ??= Engine.Ui.Locks.Take(this);
        CountdownToPrepareTips.StartCountdown(startAt);
    }

    public void GameBegin()
    {
        GameShip.playerShip?.Node.SendDown("ForceInHalfTimeReload");
        JoinFight();
    }

    /// <summary>For whoever comes late or back, the weapons are as his ship was left.</summary>
    public void JoinFight()
    {
        _countdownLock?.Dispose();
        BattleManager battle = BattleManager.Current;
        battle.StartBehaviorTreeTick();
        battle.GamePrepareFinished = true;
        GameSoundManager.Instance.PlayRandomBattleBGM();
        Obj_BattleTopMenu.Active = true;
        ShowUI();
    }

    public void OnGameConnected(bool isConnected)
    {
        if (_alwaysTouchEnabled)
            return;
        LoadingScreen.Instance.NetConnectIndicator(!isConnected);
        _linkLock?.Dispose();
        _linkLock = isConnected ? null : Engine.Ui.Locks.Take(this);
    }

    /// <summary>From now on the state of the link locks no input.</summary>
    public void SetAalwaysTouchEnabled()
    {
        OnGameConnected(true);
        _countdownLock?.Dispose();
        _alwaysTouchEnabled = true;
    }

    public void ShowEnd()
    {
        // The loading screen may still be up if the match ended before it began.
        NotificationCenter.DefaultCenter.Announce(SceneTopics.CloseBattleLoading);
        SetAalwaysTouchEnabled();
        HideUI();
        CountdownToPrepareTips.GameEnd();
    }

    /// <summary>Clears the screen for the results, whatever is open.</summary>
    public void HideEverything()
    {
        foreach (Node group in Node.Children.ToList())
            group.Active = false;
    }

    /// <summary>The relay has sent the summary itself: there is no MVP screen.</summary>
    public void ShowSummarizeBattlePopup(BattleSummarize summarizes)
    {
        NotificationCenter.DefaultCenter.Announce(SceneTopics.CloseBattleLoading);
        SetAalwaysTouchEnabled();
        HideEverything();
        if (summarizes.Summarize is null)
            GameManager.ShareManager().ReturnToPort();
        else
            LadderSummarizePanel.Open()?.SetData(summarizes, delay: true, isBrieBattle: false);
    }

    /// <summary>The port's link is back, which takes the sign away that the match still needs.</summary>
    private void OnServiceConnect()
    {
        if (_linkLock is not null)
            LoadingScreen.Instance.NetConnectIndicator(true);
    }
}
