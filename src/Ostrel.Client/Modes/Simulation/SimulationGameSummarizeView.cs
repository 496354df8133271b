using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Modes;

/// <summary>The totals of a run of automatic battles.</summary>
public sealed class SimulationGameSummarizeView : PopupPanelView
{
    public Sprite shipIcon = null!;
    public ShipTitle Ship = null!;
    public Label combatCountLabel = null!,
        earningExpLabel = null!,
        finishTimeLabel = null!;

    public void SetData(ShipProto proto, long finishAt, long count, long exp)
    {
        GameUtil.SetShipIcon(shipIcon, proto.KeyName);
        Ship.Show(proto, UserData.Instance.GetShipByProto(proto.ShipProtoId));
        finishTimeLabel.Text = Localized.Text("SimulationModeTips10", Dates.Minute(finishAt));
        combatCountLabel.Text = count.ToString();
        earningExpLabel.Text = GameUtil.ConvertToString(exp);
    }
}
