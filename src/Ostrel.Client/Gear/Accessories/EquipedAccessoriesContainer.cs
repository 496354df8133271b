using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>A ship's four accessory seats, and what their accessories do together.</summary>
public sealed class EquipedAccessoriesContainer : Component
{
    public Node Grid = null!;
    public Template Seat = null!;
    public Label Total = null!;

    private List<Node>? _seats;

    public Signal<AccessoryType> Chosen { get; } = new();

    public void Refresh(PlayerShip ship, ShipProto type, AccessoryType? selected)
    {
        AccessoryType[] seats = Enum.GetValues<AccessoryType>();
        _seats ??= Grid.FillRows(Seat, seats, Prepare);
        foreach ((Node row, AccessoryType seat) in _seats.Zip(seats))
        {
            PlayerAccessory? fitted = ship.Fitted(seat);
            row.Part<SlotIcon>("Place").ShowAccessory(fitted, !type.HasSeat(seat), AccessoryManager.HasBetterAccessory(fitted, seat, type));
            row.Child("Selected")!.Active = seat == selected;
            Label name = row.Part<Label>("Name");
            name.Key = fitted?.Kind.NameKey ?? (type.HasSeat(seat) ? "gear_seat_empty" : "gear_seat_locked");
            name.Color = fitted is null ? Engine.Assets.Style.Color("dim") : QualityStyle.ColorOf(fitted.Kind.Qualitie);
        }
        string total = AccessoryTexts.Total(seats.Select(seat => ship.Fitted(seat)).OfType<PlayerAccessory>().Where(one => !one.IsExpired));
        Total.Text = total.Length > 0 ? total : Localized.Text("gear_total_none");
    }

    private void Prepare(Node row, AccessoryType seat)
    {
        row.Name = seat.ToString();
        row.Part<Label>("Kind").Text = ItemManager.GetSubyFamilyName(seat.ToString());
        row.Need<Button>().Clicked.Set(() => Chosen.Raise(seat));
    }
}
