/*
 * Joins the slots, the bag and the fit, merge or recycle pane into one screen. The slots, the bag,
 * the filter and the observed topics all lead to Draw, which redraws the parts from the chosen
 * slot, the chosen accessory and the mode. ChooseSlot and Listed read that state, so it must be
 * set before the list is built. The merge and recycle choices live in their own panes, which drop
 * what is no longer spare before the bag is drawn.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>
/// The accessory screen: the ship's slots, the bag, and beside them the pane of the current mode. It keeps what is chosen and
/// draws its parts from that.
/// </summary>
public sealed class AccessoryPanel : Component
{
    public EquipedAccessoriesContainer Slots = null!;
    public AccessoryItemBagContainer Bag = null!;
    public AccessoryFilterAndSort Filter = null!;
    public AccessoryInfoPanel Info = null!;
    public MergeAccessoryPanel Merge = null!;
    public RecycleAccessoryPanel Recycle = null!;
    public Toggle OnlyFitting = null!;
    public TabRow Modes = null!;

    private AccessoryType _slot;

    /// <summary>Chosen in the bag; null while the slot's own is shown.</summary>
    private PlayerAccessory? _selected;

    /// <summary>
    /// The order must match the tabs, since Current casts the tab's index: tab 1 is Merge.
    /// </summary>
    private enum Mode
    {
        Fit,
        Merge,
        Recycle,
    }

    private Mode Current => (Mode)Modes.Current;

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.AccessoriesChanged, Draw);
        // _slot is read when the topic fires, not when it is observed, so the slot open at that
        // moment is chosen again.
        this.Observe(ShipTopics.AccessoryChanged, () => ChooseSlot(_slot));
        Slots.Chosen.Add(OnSlotClicked);
        Bag.Clicked.Add(OnBagClicked);
        Filter.Changed.Add(DrawFromTop);
        Merge.Changed.Add(Draw);
    }

    protected override void OnShown()
    {
        if (MainUISwitchContrller.Instance.HasComeBack)
            Draw();
        else
            OnSlotClicked(AccessoryType.accessories_power);
        OfferToUnloadExpired();
    }

    private void OnSlotClicked(AccessoryType slot)
    {
        Modes.Current = (int)Mode.Fit;
        ChooseSlot(slot);
    }

    /// <summary>A filled slot shows its own accessory, an empty one the first that would fit.</summary>
    private void ChooseSlot(AccessoryType slot)
    {
        (_slot, _selected) = (slot, null);
        // Listed may filter by _slot, so the new slot has to be stored first. The first match in
        // the filter's order wins; with none, _selected stays null.
        if (MainSceneData.Instance is { CurrentPlayerShip: { } ship, CurrentShip: { } type } && ship.Fitted(slot) is null)
            _selected = Listed(type).Find(accessory => AccessoryManager.IsAccessoryCanEquip(accessory, slot, type));
        DrawFromTop();
    }

    private void OnBagClicked(PlayerAccessory accessory)
    {
        UserData.Instance.NewAccessoryIds.Remove(accessory.Id);
        // Fitting moves on to the accessory's own slot. In the other modes null means the click
        // was taken, while a text is the refusal to show.
        if (Current == Mode.Fit)
            (_selected, _slot) = (accessory, accessory.Kind.Slot);
        else if ((Current == Mode.Merge ? Merge.Set.Add(accessory) : Recycle.Toggle(accessory)) is { } refusal)
            GameUtil.Infor(refusal);
        Draw();
    }

    private void OnGetButtonClicked() => SupplyBoxContorl.CreateSupplyBoxPanel();

    private void DrawFromTop()
    {
        Draw();
        Bag.ScrollView.Reset();
    }

    private void Draw()
    {
        if (!IsShown || MainSceneData.Instance is not { CurrentPlayerShip: { } ship, CurrentShip: { } type })
            return;
        // An accessory that has just been fitted or used up is no longer spare, so the pane falls
        // back to the slot's own.
        if (!AccessoryManager.Spare.Contains(_selected))
            _selected = null;
        OnlyFitting.Node.Active = Current == Mode.Fit;
        Slots.Refresh(ship, type, Current == Mode.Fit ? _slot : null);
        if (Current == Mode.Fit)
            Info.UpdatePanel(ship, type, _slot, _selected);
        else if (Current == Mode.Merge)
            Merge.Refresh();
        else
            Recycle.Refresh();
        // Must follow the pane's Refresh, which removes lost accessories from Placed and Chosen;
        // the list and its marks depend on both.
        Bag.Refresh(Listed(type), Current == Mode.Fit ? _selected : null, Recycle.Chosen);
    }

    private List<PlayerAccessory> Listed(ShipProto type)
    {
        if (Current == Mode.Fit && OnlyFitting.IsOn)
            return Filter.GetFiltResult(AccessoryManager.Spare.Where(one => AccessoryManager.IsAccessoryCanEquip(one, _slot, type)));
        // && binds before ||, so the two merge conditions count in Merge mode alone; the other
        // modes list everything spare.
        return Filter.GetFiltResult(
            AccessoryManager.Spare.Where(one => Current != Mode.Merge || one.Kind.CanModify && !Merge.Set.Placed.Contains(one))
        );
    }

    private static void OfferToUnloadExpired()
    {
        if (
            MainSceneData.Instance.CurrentPlayerShip is not { } ship
            || !UserData.Instance.HasExpiredRentAccessoryInUse(ship, out List<PlayerShipAccessory>? slots)
        )
            return;
        GameUtil.Alert(
            Localized.Text("gear_rentals_expired"),
            () => slots.ForEach(slot => AccessoryManager.SetShipInuseAccessory(ship.Id, (AccessoryType)slot.Index, null))
        );
    }
}
