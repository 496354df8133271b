using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Ships;

/// <summary>The strip of the player's ships at the foot of the hub. Pressing a card makes its ship the hub's current one.</summary>
public sealed class ShipSelectPanel : HubPart
{
    public const long ALL_NATIONID = -1;

    /// <summary>With more ships than this the strip offers its filter, and from then on always.</summary>
    private const int FewShips = 5;

    /// <summary>So many cards show without scrolling in the narrowest window.</summary>
    private const int CardsInView = 3;

    private const float Margin = 16,
        FilterWidth = 214;
    private const double ClickPause = 0.2;

    private static readonly ProgramValue<ShipSelectPanel?> s_instance = new();

    private readonly List<ShipIconForSelect> _cards = [];
    private ShipProto? _focusShip;
    private double _lastClick = double.MinValue;

    public Template Card = null!;
    public ScrollView ScrollView = null!;

    /// <summary>Holds the ships' cards, and behind them those of the berths.</summary>
    public Node Row = null!;

    /// <summary>Stands in for the ships when the filter hides them all.</summary>
    public Node NonePasses = null!;

    public ShipFilter ShipFilter = null!;

    public static ShipSelectPanel? Instance
    {
        get => s_instance.Value;
        private set => s_instance.Value = value;
    }

    /// <summary>In the order of the catalogue, whether the filter lets them show or not.</summary>
    public IReadOnlyList<ShipIconForSelect> Cards => _cards;

    /// <summary>The type whose card is marked. It need not have one: the player may look at a ship that is not his.</summary>
    public ShipProto? FocusShip
    {
        get => _focusShip;
        set
        {
            Follow(value);
            if (value is not null)
                MainSceneData.Instance.CurrentShip = value;
        }
    }

    private static UserData Player => UserData.Instance;

    private static GameDataManager Tables => GameDataManager.ShareManager;

    private static IEnumerable<ShipProto> OwnTypes =>
        Tables.AllShipProtos.Where(type => type.IsEnabled && Player.GetShipByProto(type.ShipProtoId) is not null);

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    private static string FilterKey => OwnPreferences.Key("ShowShipFilter");

    public override void OnHubReady()
    {
        UpdateShipsIcon(autoSetFocusShip: true);
        this.Observe(PlayerTopics.ShipRecordChanged, news => OnBuyShip((PlayerShip)news[0]!));
    }

    /// <summary>Brings the cards in line with the ships that the player has.</summary>
    /// <param name="autoSetFocusShip">A ship is chosen if none is.</param>
    public void UpdateShipsIcon(bool autoSetFocusShip)
    {
        // The server has done the same by the time it is asked for one of them.
        foreach (PlayerShip gone in Player.ExpiredShips)
            GameUtil.CleanExpiredShipData(gone);
        Deal([.. OwnTypes]);
        if (_cards.Count > 0 && CardOf(Player.GetShip(Player.EquipedShipId)) is null)
            GameUtil.EquipShip(
                Player.Ships!.Ships.Where(ship => CardOf(ship) is not null).MinBy(ship => !ShipReserve.IsInPort(ship))!.Id,
                null
            );
        if (autoSetFocusShip && _focusShip is null && _cards.Count > 0)
            FocusShip = FirstChoice().ShipProto;
        MarkFocus();
        CheckShipFilter();
        ShipFilter.Init();
    }

    /// <summary>The player's ships may have changed while nobody was told.</summary>
    public void CatchUp()
    {
        if (OwnTypes.FirstOrDefault(type => CardOf(type) is null) is { } added)
            OnBuyShip(Player.GetShipByProto(added.ShipProtoId)!);
        else if (CardOf(_focusShip) is { PlayerShip.Status: not ShipStatus.Sold, ShipProto: var shown } && !OwnTypes.Contains(shown))
            OnLeaseEnded(shown);
        else
            UpdateShipsIcon(autoSetFocusShip: true);
    }

    /// <summary>Marks the card of a ship that was chosen elsewhere.</summary>
    public void Follow(ShipProto? ship)
    {
        _focusShip = ship;
        if (ship is not null && CardOf(ship) is null)
            UpdateShipsIcon(autoSetFocusShip: false);
        MarkFocus();
        ShowFocus();
    }

    /// <summary>Shows the cards that pass, and hides the others.</summary>
    public void FilterShip(Func<ShipIconForSelect, bool> passes)
    {
        foreach (ShipIconForSelect card in _cards)
            card.Node.Active = passes(card);
        NonePasses.Active = _cards.Count > 0 && !_cards.Exists(card => card.Node.Active);
        Schedule(ScrollToFocus, after: 0.1);
    }

    /// <summary>Shows only the ships of one nation's line, or all.</summary>
    public void SetFocusNation(long nationId) => FilterShip(card => nationId == ALL_NATIONID || card.ShipProto.FamilyNationId == nationId);

    protected override void OnCreated() => Instance ??= this;

    protected override void OnShown()
    {
        CheckShipFilter();
        // A menu may have chosen another ship, and the cards have no places before the next frame.
        Schedule(ShowFocus, after: 0.1);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }

    private void CheckShipFilter()
    {
        if (Player.AvailableShipCount > FewShips)
            Engine.Preferences.Set(FilterKey, 1);
        bool isOffered = Engine.Preferences.GetInt(FilterKey) != 0;
        ShipFilter.Node.Active = isOffered;
        ScrollView.Node.Need<Widget>().Left = isOffered ? FilterWidth : Margin;
    }

    /// <summary>Cards whose ships stay are kept, so that nothing jumps when one ship changes.</summary>
    private void Deal(List<ShipProto> types)
    {
        List<ShipIconForSelect> dealt = types.ConvertAll(type => CardOf(type) ?? NewCard(type));
        foreach (ShipIconForSelect gone in _cards.Except(dealt))
            gone.Node.Destroy();
        _cards.Clear();
        _cards.AddRange(dealt);
        for (int i = 0; i < dealt.Count; i++)
            (dealt[i].Node.Index, dealt[i].ShipProto) = (i, types[i]);
    }

    private ShipIconForSelect NewCard(ShipProto type)
    {
        ShipIconForSelect card = Card.Spawn(Row).Need<ShipIconForSelect>();
        card.Node.Name = type.KeyName;
        card.Clicked.Add(() => Choose(card));
        card.LeaseEnded.Add(() => OnLeaseEnded(type));
        return card;
    }

    private ShipIconForSelect? CardOf(ShipProto? type) => _cards.Find(card => card.ShipProto == type);

    private ShipIconForSelect? CardOf(PlayerShip? ship) => ship is null ? null : _cards.Find(card => card.PlayerShip == ship);

    /// <summary>The ship with which the player left the hub; after a login the equipped one.</summary>
    private ShipIconForSelect FirstChoice() =>
        CardOf(MainSceneData.Instance.CurrentPlayerShip) ?? CardOf(Player.GetShip(Player.EquipedShipId)) ?? _cards[0];

    private void MarkFocus()
    {
        foreach (ShipIconForSelect card in _cards)
            card.IsSelected = card.ShipProto == _focusShip;
    }

    private void Choose(ShipIconForSelect card)
    {
        if (Engine.Time.RealNow - _lastClick < ClickPause)
            return;
        _lastClick = Engine.Time.RealNow;
        FocusShip = card.ShipProto;
        LimitedTimeOffer.Offer(card.ShipProto, card.PlayerShip);
    }

    private void ShowFocus()
    {
        if (CardOf(_focusShip) is { Node.ActiveInTree: true } card)
            ScrollView.Show(card.Node);
    }

    private void ScrollToFocus()
    {
        List<ShipIconForSelect> shown = _cards.FindAll(card => card.Node.Active);
        int place = shown.FindIndex(card => card.IsSelected);
        if (place < CardsInView)
            ScrollView.Reset();
        else
            ScrollView.CenterOn(shown[place].Node);
    }

    /// <summary>A ship that is new comes alongside at once, and no filter hides her.</summary>
    private void OnBuyShip(PlayerShip ship)
    {
        ShipProto? type = Tables.GetShipProto(ship.PiShipId);
        if (ship.Status == ShipStatus.Normal && CardOf(type) is null)
        {
            FocusShip = type;
            if (CardOf(type) is { Node.Active: false })
                ShipFilter.ShowAll();
        }
        else if (ship.Status == ShipStatus.Expired && CardOf(type) is not null)
            OnLeaseEnded(type!);
        else if (ship.Status != ShipStatus.Normal && CardOf(type) is not null)
            UpdateShipIconForDurShip(type);
        else
            UpdateShipsIcon(autoSetFocusShip: true);
    }

    /// <summary>A menu about the ship that is gone makes way for the hub.</summary>
    private void OnLeaseEnded(ShipProto type)
    {
        bool isShown = _focusShip == type && Menus.CurrentMenu is var menu && (menu is MainUIMenu.Refit || menu.IsNamedAfterShip());
        UpdateShipIconForDurShip(type);
        if (isShown)
            Menus.ChangeMenu(MainUIMenu.Main);
        GameUtil.Infor(Localized.Text("lease_over", type.Name), stay: 4);
    }

    /// <summary>A ship is the player's no more.</summary>
    private void UpdateShipIconForDurShip(ShipProto? type)
    {
        if (_focusShip == type)
            _focusShip = null;
        UpdateShipsIcon(autoSetFocusShip: true);
    }
}
