/*
 * Keeps two things apart: the scheme that is tried on, which lives only in _focused, and the one
 * that is worn, which is read from the ship's record. Setting FocusPattern repaints the model and
 * redraws the panel, but only Wear sends a request to change what is worn. Fill rebuilds both
 * lists for the current ship and resets the focus, whereas Draw refreshes what is there, so record
 * changes and failed requests go to Draw and leave the choice alone. A purchase ends in Wear with
 * the new scheme.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Lets the player try paint schemes on the ship in the harbour, buy and wear them. What he only tried goes when he leaves.</summary>
public sealed class PatternSelectPanel : Component
{
    /// <summary>Brings the ship out from behind the list.</summary>
    private const float ShipShift = -0.06f;

    public Node Grid = null!,
        ExclusiveGrid = null!,
        ExclusiveSection = null!,
        RecycleButton = null!;
    public Template PatternItem = null!;
    public PatternIcon Picture = null!;
    public Label Name = null!,
        Properties = null!,
        Life = null!,
        WearLabel = null!;
    public PriceLabel Price = null!;
    public Button BuyButton = null!,
        WearButton = null!;
    public Toggle AutoSupply = null!,
        Hide = null!;

    private readonly List<PatternItemIcon> _icons = [];
    /// <summary>
    /// _left remembers what was tried on when the panel was hidden, so that OnShown can put it
    /// back; _focused itself returns to the worn scheme then.
    /// </summary>
    private Pattern? _focused,
        _left;

    /// <summary>The scheme that is tried on; null for the plain paint.</summary>
    public Pattern? FocusPattern
    {
        get => _focused;
        set
        {
            _focused = value;
            PaintModel();
            Draw();
        }
    }

    /// <summary>Pushes replace the record, so it is not kept.</summary>
    public static PlayerShip? TargetShip => MainSceneData.Instance.CurrentPlayerShip;

    /// <summary>
    /// No ship, an id of 0 and an unknown id all give null, which the panel treats as the plain
    /// paint.
    /// </summary>
    private static Pattern? Worn => ItemManager.PatternDictionary.GetValueOrDefault(TargetShip?.DecorationItemId ?? 0);

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.ShipRecordChanged, Draw);
        this.Observe(PlayerTopics.InfoChanged, Draw);
    }

    protected override void OnShown()
    {
        UIBackgroundScene.Instance?.CS.SideShift = ShipShift;
        // Must come before the check below, since it resets the focus and builds the icons in
        // which _left is looked for. A scheme that is not in this ship's lists is therefore not
        // put back; a null _left matches the plain paint's icon.
        Fill();
        // Whoever fetched gold for a scheme finds it tried on.
        if (MainUISwitchContrller.Instance.HasComeBack && _icons.Exists(icon => icon.Pattern == _left))
            FocusPattern = _left;
    }

    protected override void OnHidden()
    {
        UIBackgroundScene.Instance?.CS.SideShift = 0;
        // Leaves before Worn and PaintModel reach for the hub when the game manager or the main
        // scene is gone. _left then keeps its earlier value.
        if (Engine.Singles.Get<GameManager>() is null || MainScene.Instance is null)
            return;
        (_left, _focused) = (_focused, Worn);
        // Paints _focused, so it has to follow the reset to Worn; the other way round the ship
        // would keep the scheme that was only tried.
        PaintModel();
    }

    /// <summary>Also called when the model was rebuilt for a scheme, which must not lose the choice.</summary>
    private void OnShipChange() => Draw();

    private void Fill()
    {
        if (TargetShip is not { } ship)
            return;
        // A lookup gives an empty sequence for a missing key, so a ship without exclusive schemes
        // needs no case of its own.
        ILookup<bool, Pattern> skins = ItemManager
            .GetShipPatterns(ship.PiShipId)
            .ToLookup(static skin => skin.Type == DecorationType.ExclusiveDecoration);
        _icons.Clear();
        ExclusiveSection.Active = ExclusiveGrid.Active = skins[true].Any();
        ExclusiveGrid.FillRows(PatternItem, skins[true], Add);
        // The null in front becomes the row for the plain paint, which is there even when the ship
        // has no common schemes.
        Grid.FillRows(PatternItem, skins[false].Prepend(null), Add);
        // Sets the field and not the property, which would also repaint the model and draw a
        // second time.
        _focused = Worn;
        Draw();

        void Add(Node row, Pattern? skin)
        {
            PatternItemIcon icon = row.Need<PatternItemIcon>();
            (icon.Pattern, row.Name) = (skin, skin?.KeyName ?? "PatternItemicon_Null");
            row.Need<Button>().Clicked.Set(() => FocusPattern = skin);
            _icons.Add(icon);
        }
    }

    private void PaintModel()
    {
        if (TargetShip is { } ship)
            UIBackgroundScene.Instance?.SetTargetShipPattern(ship.PiShipId, _focused, ship);
    }

    private void Draw()
    {
        // Topics and replies can call this after the panel was destroyed, or while there is no
        // current ship.
        if (IsDestroyed || TargetShip is not { } ship)
            return;
        Pattern? skin = _focused;
        foreach (PatternItemIcon icon in _icons)
            icon.Show(skin, ship.DecorationItemId);
        Picture.Show(skin);
        Name.Key = skin?.PatternName ?? "LocalizeString220";
        Name.Color = skin is null ? Color.White : QualityStyle.ColorOf(skin.Id);
        Properties.Text = skin?.DescribeChanges("\n") ?? Localized.Text("paint_plain");
        Life.Text = skin?.Life ?? "";

        // The plain paint counts as id 0, so no scheme in focus and a DecorationItemId of 0 make
        // it the worn one.
        bool isWorn = (skin?.Id ?? 0) == ship.DecorationItemId,
            isCommon = skin is { Type: DecorationType.CommonDecoration };
        // A held scheme shows the wear button, which can't be pressed if it is worn already. One
        // that is not held shows price and buy button instead, or neither when its BuyLimit is 0.
        bool isHeld = skin is null || isWorn || Pattern.GetPatternCountOnItsShip(skin.Id) > 0;
        (WearButton.Node.Active, WearButton.CanPress, WearLabel.Key) = (isHeld, !isWorn, isWorn ? "PatternEquiped" : "PatternToEquip");
        BuyButton.Node.Active = Price.Node.Active = !isHeld && skin!.BuyLimit != 0;
        if (Price.Node.Active)
            Price.SetPrice(skin!.Currency, skin!.PriceValue);
        AutoSupply.Node.Parent!.Active = isCommon;
        Hide.Node.Parent!.Active = isCommon && MainSceneData.Instance.CurrentShip?.CanBuyByDiamond == true;
        // Both toggles are reset to the ship's record here. That is how a switch goes back after a
        // failed request, as Wear and OnHide pass Draw as their failure handler.
        AutoSupply.SetSilently(ship.DecorationAutoSupply);
        Hide.SetSilently(ship.DecorationHide);
        RecycleButton.Active = PatternRecyclePanel.Duplicates().Any();
    }

    private void OnBuy()
    {
        // Scheme and ship are captured here, so a change of focus while the confirmation is open
        // does not alter what is bought.
        if (_focused is not { } skin || TargetShip is not { } ship || !Price.CheckPurse())
            return;
        GameUtil
            .LoadGoodsBuyComfrimPanel()
            ?.ComfirmBuyTip(
                new ShopGoodCostItem(skin.Priceid, skin.PriceValue),
                $"{Localized.Text("paint_buy", Localized.Text(skin.PatternName))}\n{skin.Life}",
                () => Buy(skin, ship)
            );
    }

    /// <summary>
    /// The request to wear goes out only from the reply to the purchase. If it fails, nothing here
    /// undoes the purchase.
    /// </summary>
    private void Buy(Pattern skin, PlayerShip ship) =>
        Commands.Player.Exchange.Ask(
            new ExchangeRequest
            {
                TargetItemId = skin.Id,
                PlayerShipId = ship.Id,
                Count = 1,
            },
            _ =>
            {
                GameUtil.ShowItemsPanel([new PlayerItem { Id = skin.Id, Value = 1 }], "购买涂装");
                Wear(ship, skin, ship.DecorationAutoSupply);
            }
        );

    private void OnWear()
    {
        if (TargetShip is { } ship && (_focused?.Id ?? 0) != ship.DecorationItemId)
            Wear(ship, _focused, ship.DecorationAutoSupply);
    }

    /// <summary>
    /// Passes Worn and not _focused, so that flipping the switch does not put on a scheme that is
    /// only being tried.
    /// </summary>
    private void OnAutoSupply(bool isOn) => Wear(TargetShip!, Worn, isOn);

    /// <summary>
    /// One request carries both the scheme and the supply flag, so a caller that changes one must
    /// pass the present value of the other. A null scheme is sent as id 0, which takes the paint
    /// off.
    /// </summary>
    private void Wear(PlayerShip ship, Pattern? skin, bool autoSupply) =>
        Commands.Player.SetShipConsuemDecoration.Ask(
            new SetShipDecorationRequest
            {
                PlayerShipId = ship.Id,
                DecorationId = skin?.Id ?? 0,
                AutoSupply = autoSupply,
            },
            _ =>
            {
                (ship.DecorationItemId, ship.DecorationAutoSupply) = (skin?.Id ?? 0, autoSupply);
                // The record is written before this, because Draw reads the worn id and the supply
                // flag from it.
                NotificationCenter.DefaultCenter.Announce(ShipTopics.PatternChanged, [skin]);
                Draw();
            },
            failed: Draw
        );

    private void OnHide(bool isOn)
    {
        PlayerShip ship = TargetShip!;
        Commands.Player.SetShipHideDecoration.Ask(
            new SetHideDecorationRequest { PlayerShipId = ship.Id, Hide = isOn },
            _ =>
            {
                // Has to be set before PaintModel, which hands the ship's record on to the scene.
                ship.DecorationHide = isOn;
                PaintModel();
            },
            failed: Draw
        );
    }

    private void OnClickOpenRecyclePanel() => UiRoot.Open<PatternRecyclePanel>("PatternRecyclePanel")?.Recycled.Add(Draw);
}
