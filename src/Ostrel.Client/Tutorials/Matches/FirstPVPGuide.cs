using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>A line of advice at the start of a player's first match, with his first victory, and when he is sunk.</summary>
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
        Schedule(() => Show("pveTip0"), after: Patience);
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
        TextLabel.Key = text;
        Line.Show();
    }
}
