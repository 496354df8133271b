using Keel;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Hub;

/// <summary>The hub's start button, and above it the mode that it leads to.</summary>
public sealed class StartButton : HubPart
{
    public Label MultiPlayer = null!;

    /// <summary>Lies over both buttons while the current ship can't sail.</summary>
    public Node Cover = null!;

    public Button Start = null!;

    public override void OnHubRunning() => checkBattleModeState();

    public override void OnHubShownAgain() => checkBattleModeState();

    /// <summary>Shows the chosen mode. Who has chosen none, or the regular one, plays the ladder.</summary>
    public void checkBattleModeState()
    {
        if (BattleModes.Current is "" or BattleModes.Regular)
            BattleModes.Current = BattleModes.Ladder;
        if (BattleModes.TextKey(BattleModes.Current) is { } name)
            MultiPlayer.Key = name;
    }

    protected override void OnCreated() => checkBattleModeState();

    protected override void OnFrame()
    {
        bool isLocked = MainSceneData.Instance.CurrentPlayerShip.Lock() != ShipLock.None;
        if (Cover.Active != isLocked)
            (Cover.Active, Start.CanPress) = (isLocked, !isLocked);
    }

    private void OnStartClicked() => BattleEntry.OnStartBattleBtnClicked();

    private void OnModeClicked() => BattleEntry.OnMultiPlayerClicked();

    private void OnCoverClicked() => MainSceneData.Instance.IsCurrentShipLocked();
}
