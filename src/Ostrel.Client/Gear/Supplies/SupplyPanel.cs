/*
 * Lets the player choose a consumable for a slot of the current ship. InitSupplyInfo builds the
 * rows and cards and makes a first choice; each choice goes through Choose, which remembers it and
 * calls Draw. Draw only refreshes the existing rows, cards and Info, and is enough when supplies
 * or player data change. Another ship, a new wish or showing the panel again needs InitSupplyInfo,
 * as the slots or the choice may differ.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>The consumables of the current ship: a row for each slot with what it accepts, and the chosen one in detail.</summary>
public sealed class SupplyPanel : Component
{
    public Node Slots = null!;
    public Template SlotRow = null!,
        Card = null!;
    public SupplyInfo Info = null!;

    /// <summary>
    /// The cards of all slots in one list; the slot of each is in its Offer.
    /// </summary>
    private readonly List<SupplyItem> _cards = [];
    private List<Node> _rows = [];
    /// <summary>
    /// Null when the slot accepts nothing, which hides Info.
    /// </summary>
    private SupplyOffer? _chosen;
    private Item? _wanted;

    /// <summary>The menu is made anew each time.</summary>
    private static readonly LoginValue<Item?> s_left = new(null);

    private static PlayerShip? Ship => MainSceneData.Instance.CurrentPlayerShip;

    /// <summary>Chooses a consumable that the player wants to load.</summary>
    public void RefreshUI(Item wanted)
    {
        _wanted = wanted;
        InitSupplyInfo();
    }

    protected override void OnCreated()
    {
        this.Observe(ShipTopics.SuppliesChanged, Draw);
        this.Observe(PlayerTopics.InfoChanged, Draw);
    }

    /// <summary>Whoever fetched diamonds for a consumable finds it chosen.</summary>
    protected override void OnShown()
    {
        // The choice left behind replaces the wish only on a return; otherwise _wanted stays as it
        // was.
        if (MainUISwitchContrller.Instance.HasComeBack)
            _wanted = s_left.Value;
        InitSupplyInfo();
    }

    private void OnShipChange() => InitSupplyInfo();

    private void InitSupplyInfo()
    {
        if (Ship is not { } ship)
            return;
        // AddCard appends while the rows are filled, so cards of the earlier build must go first,
        // or they would be found as choices.
        _cards.Clear();
        _rows = Slots.FillRows(
            SlotRow,
            SupplyManager.GetShipSupplyItems(ship.PiShipId).Index(),
            (row, slot) =>
            {
                row.Part<Label>("Number").Text = Localized.Text("gear_slot", slot.Index + 1);
                row.Part<Button>("Slot").Clicked.Set(() => ChooseSlot(slot.Index));
                row.Descendant("Cards")!.FillRows(Card, slot.Item, (card, item) => AddCard(card, item, slot.Index));
            }
        );
        // The first matching card wins if several slots accept the item. Without a wish, or if
        // this ship can't take it, slot 0 is chosen.
        if (_cards.Find(card => card.Offer.Item == _wanted) is { } wanted)
            Choose(wanted.Offer);
        else
            ChooseSlot(0);

        void AddCard(Node card, Item item, int slot)
        {
            // Whether it is free depends on ship and slot, so the same item can be free in one
            // slot and paid in another.
            var offer = new SupplyOffer(item, slot, SupplyManager.GetDefaultShipItem(ship.PiShipId, item.Id, slot));
            card.Name = item.KeyName;
            card.Need<Button>().Clicked.Set(() => Choose(offer));
            _cards.Add(card.Need<SupplyItem>());
            _cards[^1].Offer = offer;
        }
    }

    /// <summary>What the slot holds; for an empty one, the first that it accepts.</summary>
    private void ChooseSlot(int slot)
    {
        List<SupplyOffer> offers = [.. _cards.Select(card => card.Offer).Where(offer => offer.Slot == slot)];
        // A loaded consumable that has run out and is not bought again counts as Buy, not
        // Installed; the slot's first offer is then chosen.
        Choose(offers.Find(offer => offer.StateOn(Ship!) == SupplyState.Installed) ?? offers.FirstOrDefault());
    }

    private void Choose(SupplyOffer? offer)
    {
        _chosen = offer;
        s_left.Value = offer?.Item;
        Draw();
    }

    private void Draw()
    {
        if (IsDestroyed || Ship is not { } ship)
            return;
        // Rows were filled in slot order, so a row's position is its slot's index.
        foreach ((int index, Node row) in _rows.Index())
            row.Part<SlotIcon>("Loaded").ShowItem(SupplyManager.GetPlayerConsumeSlot(ship, index).ConsumeItemId);
        // Offers are records and compare by value, slot included: an item that two slots accept is
        // framed only in the chosen slot.
        foreach (SupplyItem card in _cards)
            card.Show(ship, card.Offer == _chosen);
        Info.Node.Active = _chosen is not null;
        if (_chosen is not null)
            Info.SetData(_chosen, ship);
    }
}
