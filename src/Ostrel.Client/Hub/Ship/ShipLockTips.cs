/*
 * Compares the current ship's lock on every frame with what was last shown, and touches the box,
 * its sign, text and expedition button only when the two differ.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Hub;

/// <summary>Explains an empty berth: the current ship is away or damaged.</summary>
public sealed class ShipLockTips : Component
{
    /// <summary>
    /// The price is part of the comparison, so a new repair price redraws the text though the
    /// reason stays the same.
    /// </summary>
    private (ShipLock Reason, int Gold) _shown;

    public Node Box = null!,
        ExpeditionBtnObj = null!;
    public Sprite Sign = null!;
    public Label Text = null!;

    /// <summary>A lock ends by the clock, without an event.</summary>
    protected override void OnFrame()
    {
        PlayerShip? ship = MainSceneData.Instance.CurrentPlayerShip;
        ShipLock reason = ship.Lock();
        (ShipLock Reason, int Gold) now = (reason, reason == ShipLock.NeedsRepair ? UserData.Instance.RepairPriceOf(ship!) : 0);
        if (now == _shown)
            return;
        _shown = now;
        // Without a lock the switch below still picks the battle texts, but the box is hidden
        // then.
        Box.Active = now.Reason != ShipLock.None;
        ExpeditionBtnObj.Active = now.Reason == ShipLock.OnExpedition;
        (Sign.Name, Text.Text) = now.Reason switch
        {
            ShipLock.NeedsRepair => ("icon-wrench", Localized.Text("ShipNeedRepairTips", $"{now.Gold:N0}")),
            ShipLock.OnExpedition => ("icon-globe", Localized.Text("ShipInExpeditionTips")),
            _ => ("icon-swords", Localized.Text("ShipInBattleTips")),
        };
    }

    /// <summary>
    /// Other reasons than repair give 0, so -1 forces a redraw on the next frame even if the lock
    /// is unchanged.
    /// </summary>
    protected override void OnShown() => _shown.Gold = -1;

    private void OnExpeditionButtonClick() => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ExpeditionPanel);
}
