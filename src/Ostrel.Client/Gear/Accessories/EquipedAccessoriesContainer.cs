/*
 * Draws one row for each accessory type with what the ship has fitted there, and sums up the
 * fitted accessories below. Refresh may be called as often as needed; a click on a row goes out
 * through Chosen, and the owner decides what to select.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>A ship's four accessory slots, and what their accessories do together.</summary>
public sealed class EquipedAccessoriesContainer : Component
{
    public Node Grid = null!;
    public Template Slot = null!;
    public Label Total = null!;

    private List<Node>? _slots;

    public Signal<AccessoryType> Chosen { get; } = new();

    public void Refresh(PlayerShip ship, ShipProto type, AccessoryType? selected)
    {
        AccessoryType[] slots = Enum.GetValues<AccessoryType>();
        // Rows are built and wired once, then reused. Zip pairs them by position, which holds
        // because the enum's values come in the same order each time.
        _slots ??= Grid.FillRows(Slot, slots, Prepare);
        foreach ((Node row, AccessoryType slot) in _slots.Zip(slots))
        {
            PlayerAccessory? fitted = ship.Fitted(slot);
            row.Part<SlotIcon>("Place").ShowAccessory(fitted, !type.HasSlot(slot), AccessoryManager.HasBetterAccessory(fitted, slot, type));
            // With selected null no row matches, so none is marked.
            row.Child("Selected")!.Active = slot == selected;
            Label name = row.Part<Label>("Name");
            name.Key = fitted?.Kind.NameKey ?? (type.HasSlot(slot) ? "gear_slot_empty" : "gear_slot_locked");
            name.Color = fitted is null ? Engine.Assets.Style.Color("dim") : QualityStyle.ColorOf(fitted.Kind.Qualitie);
        }
        // Expired accessories still show in their slots but add nothing to the total.
        string total = AccessoryTexts.Total(slots.Select(slot => ship.Fitted(slot)).OfType<PlayerAccessory>().Where(one => !one.IsExpired));
        Total.Text = total.Length > 0 ? total : Localized.Text("gear_total_none");
    }

    private void Prepare(Node row, AccessoryType slot)
    {
        row.Name = slot.ToString();
        row.Part<Label>("Kind").Text = ItemManager.GetSubyFamilyName(slot.ToString());
        row.Need<Button>().Clicked.Set(() => Chosen.Raise(slot));
    }
}
