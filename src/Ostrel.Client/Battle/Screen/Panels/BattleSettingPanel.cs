using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The battle's share of the settings panel: a way out of the battle, in place of the pages about the account.</summary>
public sealed class BattleSettingPanel : Component
{
    public Node DropOut = null!;
    public List<Node> OnlyInPort = [];

    private static bool IsCampaign => BattleManager.Mode == BattleManager.BattleMode.PVE;

    /// <summary>A campaign battle asks first.</summary>
    public void DropOutFun()
    {
        Node.Destroy();
        if (IsCampaign)
            PauseGamePanel.Show();
        else
            BattleManager.Current.Leave();
    }

    protected override void OnCreated()
    {
        Enabled = GameScene.Instance != null;
        DropOut.Active = Enabled && !GameScene.IsInBattleTutorial();
        foreach (Node part in OnlyInPort)
            part.Active = !Enabled;
        if (Enabled && IsCampaign)
            BattleManager.Current.Pause(this);
    }

    protected override void OnDestroyed() => BattleManager.Instance?.Resume(this);

    /// <summary>The panel must not cover the results.</summary>
    protected override void OnFrame()
    {
        if (BattleManager.Instance is { IsBattleEnd: true })
            Node.Destroy();
    }
}
