using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The battle's share of the settings panel: its aids and a way out, in place of the pages about the account.</summary>
public sealed class BattleSettingPanel : Component
{
    public Node DropOut = null!;
    public List<Node> OnlyInPort = [],
        OnlyInBattle = [];

    private ConfirmPanel? _question;

    private static bool IsCampaign => BattleManager.Mode == BattleManager.BattleMode.PVE;

    /// <summary>Asks first where leaving costs something: in a campaign battle, and while the own ship is afloat.</summary>
    public void DropOutFun()
    {
        if (IsCampaign)
        {
            Node.Destroy();
            PauseGamePanel.Show();
        }
        else if (BattleManager.Current.PlayerShip is { isSunk: false })
        {
            _question = GameUtil.LoadConfirmPanel();
            _question?.ShowMessage(Localized.Text("leave_match_ask"), Leave);
        }
        else
            Leave();
    }

    protected override void OnCreated()
    {
        Enabled = GameScene.Instance is not null;
        DropOut.Active = Enabled && !GameScene.IsInBattleTutorial();
        foreach (Node part in OnlyInPort)
            part.Active = !Enabled;
        foreach (Node part in OnlyInBattle)
            part.Active = Enabled;
        if (Enabled && IsCampaign)
            BattleManager.Current.Pause(this);
    }

    protected override void OnDestroyed()
    {
        if (_question.Exists())
            _question.Node.Destroy();
        BattleManager.Instance?.Resume(this);
    }

    /// <summary>The panel must not cover the results.</summary>
    protected override void OnFrame()
    {
        if (BattleManager.Instance is { IsBattleEnd: true })
            Node.Destroy();
    }

    private void Leave()
    {
        Node.Destroy();
        BattleManager.Current.Leave();
    }
}
