using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>A line of advice as a player's first fight opens, with his first victory, and when he is sunk.</summary>
public sealed class FirstPVPGuide : Component
{
    private const double Patience = 2;

    public Label TextLabel = null!;
    public Flash Line = null!;

    private bool _haveShowSunkTip,
        _haveShowKillTip;

    protected override void OnCreated()
    {
        if (BattleManager.Mode != BattleManager.BattleMode.PVP || !PVPGuideManager.ShouldShowPVPTips)
            return;
        this.Observe(BattleManager.Current.SinkReported, OnSinkReported);
        Run(OpenFight());
    }

    /// <summary>Nobody is left to watch or to sink once it is over.</summary>
    protected override void OnFrame()
    {
        if (Line.Node.Active && BattleManager.Instance is { IsBattleEnd: true })
            Line.Node.Active = false;
    }

    /// <summary>During the countdown other words stand in the same place.</summary>
    private IEnumerable<Wait> OpenFight()
    {
        yield return Wait.Until(static () => BattleManager.Current.GamePrepareFinished);
        yield return Wait.Seconds(Patience);
        Show("pveTip0");
    }

    private void OnSinkReported(BattleReportChange report)
    {
        long own = BattleManager.Current.LocalPlayerId;
        if (report.UnderAtkPlayerId == own && !_haveShowSunkTip)
        {
            _haveShowSunkTip = true;
            Show("pveTip3");
        }
        else if (report.AtkPlayerId == own && !_haveShowKillTip)
        {
            _haveShowKillTip = true;
            Show("pveTip2");
        }
    }

    private void Show([NameOf("text")] string text)
    {
        TextLabel.Text = KeyNames.Fill(Localized.Text(text));
        Line.Show();
    }
}
