/*
 * Draws a ship's card and keeps its tags up to date. Setting ShipProto starts everything: it looks
 * up the player's ship, draws the icon and tags, and schedules a tick each second that renews the
 * tags. Experience and elite status come by notification instead. When a lease has run out, the
 * tick stops itself and raises LeaseEnded, leaving it to the listener to deal with the card.
 * Without a listener on Clicked, a press does nothing, not even a repair.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The card of one of the player's ships, with tags that follow the clock: lease, first win, and what keeps her away.</summary>
public sealed class ShipIconForSelect : Component
{
    private const float AwayAlpha = 0.35f;

    /// <summary>
    /// Starts at -1 so that the first real ratio differs and gets written.
    /// </summary>
    private double _shownRatio = -1;
    private bool _isOfSeason;

    public Widget Frame = null!;
    public Sprite ShipIcon = null!,
        NationSprite = null!,
        GradeSprite = null!,
        TypeSprite = null!;
    public Label ShipNameLabel = null!;

    /// <summary>Shows the ship's experience.</summary>
    public Label ShipCapacityLabel = null!;

    public Node FirstWinTip = null!,
        DurationContainer = null!,
        LockFlag = null!;
    public Label RatioTip = null!,
        DurationLabel = null!,
        LockLabel = null!;

    /// <summary>Lies over a season's ship whose time is over.</summary>
    public Node BlackMask = null!;

    /// <summary>The name of a premium ship has this colour.</summary>
    public Color colorEliteShip = Color.White;

    public Signal Clicked { get; } = new();

    /// <summary>The ship was only lent, and is gone now.</summary>
    public Signal LeaseEnded { get; } = new();

    public bool IsSelected
    {
        get => Frame.Node.Active;
        set => Frame.Node.Active = value;
    }

    /// <summary>
    /// Setting the same type again is useful: it fetches the player's ship anew and redraws the
    /// card.
    /// </summary>
    public ShipProto ShipProto
    {
        get;
        set
        {
            (field, _isOfSeason) = (value, value.SeasonPassExclusive);
            PlayerShip = UserData.Instance.GetShipByProto(value.ShipProtoId);
            UpdateIcon();
            UpdateTags();
            // Setting the type repeatedly must not add a second tick, but one that stopped at the
            // end of a lease starts again here.
            if (!IsScheduled(Tick))
                Schedule(Tick, after: 1, every: 1);
        }
    } = null!;

    public PlayerShip? PlayerShip { get; private set; }

    protected override void OnCreated()
    {
        this.Observe(ShipTopics.ExperienceChanged, RefreshShipExp);
        this.Observe(ShipTopics.BecameElite, UpdateIcon);
    }

    private void UpdateIcon()
    {
        ShipNameLabel.Key = ShipProto.NameKey;
        NationSprite.Name = ShipProto.ShipNation.KeyName + "_0";
        GameUtil.SetShipIcon(ShipIcon, ShipProto.KeyName);
        GameUtil.SetShipTypeSprite(TypeSprite, colorEliteShip, GameUtil.IsEliteShip(PlayerShip), ShipProto, false, ShipNameLabel);
        GameUtil.SetShipGrageSprite(GradeSprite, ShipProto, restrict: false);
        RefreshShipExp();
    }

    private void RefreshShipExp() => ShipCapacityLabel.Text = $"{PlayerShip?.Experience ?? 0:N0}";

    private void Tick()
    {
        UpdateTags();
        // ExpiredAt 0 means no lease. The end must be strictly past: a lease to 1000 still holds
        // at 1000 and is over at 1001.
        if (PlayerShip is not { ExpiredAt: not 0 } lent || lent.ExpiredAt >= OnlineManager.ServerNowTimestamp)
            return;
        // Stops before raising, so the signal isn't repeated each second, and a listener that sets
        // ShipProto can start the tick again.
        Unschedule(Tick);
        LeaseEnded.Raise();
    }

    private void UpdateTags()
    {
        UpdateLease();
        UpdateFirstWinTip();
        UpdateLockState();
    }

    private void UpdateLease()
    {
        // The order matters: a lease end comes first, even for a season's ship. Other types then
        // show no tag; a season's type shows the rent tag while the player lacks her, and
        // otherwise a countdown to LeaseExpirationTime.
        string? left = PlayerShip switch
        {
            { ExpiredAt: not 0 } lent => GameUtil.CountDownTimeFormatString(lent.ExpiredAt, durationShip: true),
            _ when !_isOfSeason => null,
            null => Localized.Text("RentTag"),
            var ship => GameUtil.CountDownTimeFormatStringForSeasonItem(true, ship.LeaseExpirationTime, isStopTime: true, hardMode: true),
        };
        DurationContainer.Active = left is not null;
        DurationLabel.Text = left ?? "";
        BlackMask.Active = _isOfSeason && PlayerShip is not null && UserData.Instance.IsShipExpired(PlayerShip);
    }

    private void UpdateFirstWinTip()
    {
        FirstWinTip.Active = FirstWins.AreOn && FirstWins.IsOpenTo(PlayerShip);
        // The text is left alone while the tag is hidden or the ratio is unchanged; a tag that
        // returns with the same ratio still has the right text.
        if (!FirstWinTip.Active || FirstWins.Ratio == _shownRatio)
            return;
        _shownRatio = FirstWins.Ratio;
        RatioTip.Text = $"×{_shownRatio}";
    }

    private void UpdateLockState()
    {
        // A missing ship counts as free, so her card has no lock and full opacity.
        string? reason = PlayerShip.Lock().TextKey();
        LockFlag.Active = reason is not null;
        ShipIcon.Alpha = reason is null ? 1 : AwayAlpha;
        if (reason is not null)
            LockLabel.Key = reason;
    }

    private void OnClicked()
    {
        if (Clicked.Count == 0)
            return;
        Clicked.Raise();
        CheckNeedRepair();
    }

    /// <summary>Choosing a damaged ship repairs her, if the player can pay.</summary>
    private void CheckNeedRepair()
    {
        // RepairGold only tells that she is damaged; the purse is compared with RepairPriceOf.
        // Gold equal to that price is enough, and with less nothing is asked or said.
        if (PlayerShip is not { RepairGold: > 0 } ship || UserData.Instance.GetItem("gold") < UserData.Instance.RepairPriceOf(ship))
            return;
        Commands.Game.RepairShip.Ask(new RepairShipRequest { PlayerShipId = ship.Id }, _ => GameUtil.Infor("ShipFinishRepairTips"));
    }
}
