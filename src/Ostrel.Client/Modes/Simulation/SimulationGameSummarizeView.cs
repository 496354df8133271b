/*
 * Fills the popup that SimulationGameManager opens once a run is over, purely from the values
 * handed to SetData.
 */
using Keel;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Modes;

/// <summary>The totals of a run of automatic battles.</summary>
public sealed class SimulationGameSummarizeView : PopupPanelView
{
    public Sprite ShipIcon = null!;
    public ShipTitle Ship = null!;
    public Label Battles = null!,
        Experience = null!,
        FinishTime = null!;

    /// <summary>
    /// The manager passes its stored totals: finishAt is the end of the last battle counted, exp
    /// the sum over the run.
    /// </summary>
    public void SetData(ShipProto proto, long finishAt, long count, long exp)
    {
        GameUtil.SetShipIcon(ShipIcon, proto.KeyName);
        Ship.Show(proto, UserData.Instance.GetShipByProto(proto.ShipProtoId));
        FinishTime.Text = Localized.Text("SimulationModeTips10", Dates.Minute(finishAt));
        Battles.Text = count.ToString();
        Experience.Text = GameUtil.ConvertToString(exp);
    }
}
