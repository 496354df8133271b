using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Gear;

/// <summary>Shows what the chosen consumable does and costs, and buys and loads it.</summary>
public sealed class SupplyInfo : Component
{
    public ItemHead Head = null!;
    public Label Detail = null!,
        Uses = null!,
        Cooldown = null!,
        Duration = null!,
        Terms = null!;
    public PriceLabel Price = null!;
    public Node PriceObj = null!,
        BuyButton = null!,
        EquipButton = null!,
        ReplaceButton = null!,
        InstalledMark = null!;
    public Toggle ToggleBox = null!;

    private SupplyOffer _offer = null!;
    private PlayerShip _ship = null!;

    public void SetData(SupplyOffer offer, PlayerShip ship)
    {
        bool isOther = offer != _offer || ship.Id != _ship.Id;
        (_offer, _ship) = (offer, ship);
        Head.Show(offer.Item, Localized.Text("gear_slot", offer.Slot + 1));
        Detail.Key = offer.Item.Detail;
        (Uses.Text, Cooldown.Text, Duration.Text) = (offer.Uses, offer.Cooldown, offer.Duration);
        Terms.Key = offer.IsFree ? "gear_supply_free" : "gear_supply_paid";
        PriceObj.Active = ToggleBox.Node.Active = !offer.IsFree && offer.Price is not null;
        if (offer.Price is { } price)
            Price.SetPrice(price.PriceCurrency, price.PriceValue);

        SupplyState state = offer.StateOn(ship);
        PriceObj.Part<Label>("Text").Key = state == SupplyState.Buy ? "CostLab" : "gear_restock_price";
        BuyButton.Active = state == SupplyState.Buy;
        EquipButton.Active = state == SupplyState.Equip;
        ReplaceButton.Active = state == SupplyState.Replace;
        InstalledMark.Active = state == SupplyState.Installed;
        // The player may have switched it for what he is about to load.
        if (isOther || offer.IsLoadedOn(ship))
            ShowAutoSupply();
    }

    private void ShowAutoSupply()
    {
        if (!IsDestroyed)
            ToggleBox.SetSilently(SupplyManager.GetPlayerConsumeSlot(_ship, _offer.Slot).AutoSupply);
    }

    private void OnBtnBuy()
    {
        if (_offer.Price is null)
            GameUtil.Alarm("CanNotBuy");
        else if (Price.CheckPurse())
            SupplyManager.ExchangeComponent(_offer.Item, _ship.Id, Loading(quiet: false));
    }

    private void OnBtnEquip() => Loading(quiet: false)();

    /// <summary>For a consumable that is not loaded, the switch only goes along with the loading.</summary>
    private void OnChangeAutoSupply()
    {
        if (_offer.IsLoadedOn(_ship))
            Loading(quiet: true)();
    }

    /// <summary>Keeps what is chosen now: the pushes of a purchase redraw the pane before its reply comes.</summary>
    private Action Loading(bool quiet)
    {
        (SupplyOffer offer, long shipId, bool autoSupply) = (_offer, _ship.Id, ToggleBox.IsOn);
        return () => SupplyManager.SetShipConsuem(autoSupply, offer.Item, shipId, offer.Slot, quiet, failed: ShowAutoSupply);
    }
}
