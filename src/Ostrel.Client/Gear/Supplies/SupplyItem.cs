/*
 * Shows one consumable with its stock and effect, and marks it as chosen or installed. SupplyPanel
 * sets Offer right after making the card, then calls Show on every redraw; Show reads Offer, so it
 * must come second.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>The card of a consumable that a slot accepts.</summary>
public sealed class SupplyItem : Component
{
    public Itemicon ItemIcon = null!;
    public Label Name = null!,
        Stock = null!,
        Uses = null!,
        Cooldown = null!,
        Duration = null!;
    public Node SelectedFrame = null!,
        SelectedTip = null!;

    public SupplyOffer Offer { get; set; } = null!;

    /// <summary>
    /// Passes a click on the picture to the card's button, where SupplyPanel attaches the choice.
    /// </summary>
    protected override void OnCreated() => ItemIcon.Node.Need<Button>().Clicked.Add(Node.Need<Button>().Click);

    public void Show(PlayerShip ship, bool isChosen)
    {
        ItemIcon.Show(Offer.Item.Id);
        (Name.Key, Name.Color) = (Offer.Item.NameKey, QualityStyle.ColorOf(Offer.Item.Qualitie));
        Stock.Text = Offer.IsFree ? Localized.Text("gear_free") : Localized.Text("gear_stock", Offer.Stock);
        (Uses.Text, Cooldown.Text, Duration.Text) = (Offer.Uses, Offer.Cooldown, Offer.Duration);
        // The two marks are independent: the chosen card need not be the installed one.
        SelectedFrame.Active = isChosen;
        SelectedTip.Active = Offer.StateOn(ship) == SupplyState.Installed;
    }
}
