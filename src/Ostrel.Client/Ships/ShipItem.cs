/*
 * Fills a ship card from a ship type and, where there is one, a player's record, and hands a
 * record to the callback on a click. SetData does the main work and remembers the type that
 * selection and clicks refer to. The other methods set single parts of the card and belong after
 * it, since SetData writes the duration too. PlayerShip has to be set before SetData, because the
 * season tag and the mask are drawn from it there.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The card of a ship in every list outside the harbour's strip: archives, pickers and rewards.</summary>
public sealed class ShipItem : Component
{
    public Label ShipName = null!,
        TitleName = null!,
        Fighting = null!,
        Duration = null!;
    public Sprite Background = null!,
        Icon = null!,
        Badge = null!,
        Grade = null!;
    public Node FrameSelect = null!,
        FirstWinTip = null!,
        HasChosen = null!,
        TopRightTag = null!,
        BlackMask = null!;

    /// <summary>Of the name of a premium ship.</summary>
    public Color color = Color.White;

    /// <summary>
    /// Null for a card that only shows a ship; a click then does nothing.
    /// </summary>
    private Action<PlayerShip>? _clicked;
    private long _typeId;

    /// <summary>The record that a click hands on; without one, the player's own ship of the card's type.</summary>
    public PlayerShip? PlayerShip { get; set; }

    public static ShipItem Show(Node parent) => Engine.Current.Assets.Template("ShipItem")!.Spawn(parent).Need<ShipItem>();

    /// <param name="duration">What is left of a lease; it takes the place of the experience.</param>
    /// <param name="pShip">A friend's ship.</param>
    public void SetData(
        long PiShipId,
        bool isFirstWinTip = false,
        bool isFriendShip = false,
        Action<PlayerShip>? callback = null,
        string duration = "",
        PlayerShip? pShip = null
    )
    {
        (_typeId, _clicked) = (PiShipId, callback);
        // An unknown type is logged and the card keeps its former look, though the type id and the
        // callback are already the new ones.
        if (GameDataManager.ShareManager.GetShipProto(PiShipId) is not { } type)
        {
            Log.Default.Error("shipProto is null!  shipProtoId = " + PiShipId);
            return;
        }
        // A friend's card relies on the record passed in, and without one it shows the bare type.
        // Otherwise the player's own ship is looked up and may be missing.
        PlayerShip? ship = isFriendShip ? pShip : UserData.Instance.Ships?.Ships.Find(own => own.PiShipId == PiShipId);
        ShipName.Key = type.NameKey;
        GameUtil.SetShipTypeSprite(Badge, color, ship?.Elite == true, type, false, ShipName);
        GameUtil.SetShipIcon(Icon, type.KeyName);
        (Background.Name, Grade.Name) = (type.ShipNation.KeyName + "_0", type.GradeSpriteName);
        Fighting.Text = ship?.Experience.ToString("N0") ?? "";
        // Hides the whole row of the experience for a friend's ship, a ship the player lacks, or a
        // card with a duration.
        Fighting.Node.Parent!.Active = !isFriendShip && ship is not null && duration is "";
        Duration.Text = duration;
        // The player's own ship of this type decides, whoever's ship is on the card.
        FirstWinTip.Active = isFirstWinTip && FirstWins.AreOn && FirstWins.IsOpenTo(UserData.Instance.GetShipByProto(PiShipId));
        if (FirstWinTip.Active)
            FirstWinTip.Part<Label>("RatioTip").Text = "×" + FirstWins.Ratio;
        ShowSeasonTag(type);
    }

    /// <summary>
    /// Takes a length in milliseconds and shows whole days: 129600000, or 36 hours, gives 1, and
    /// anything under a day gives 0. Only zero itself leaves the text empty.
    /// </summary>
    public void SetShipDuration(long duration) =>
        Duration.Text = duration == 0 ? "" : Localized.Text("DaysLabel", TimeSpan.FromMilliseconds(duration).Days);

    /// <summary>
    /// Counts down to the moment the ship expires; zero means no such moment and leaves the text
    /// empty.
    /// </summary>
    public void SetShipDuration(PlayerShip ship) =>
        Duration.Text = ship.ExpiredAt == 0 ? "" : GameUtil.CountDownTimeFormatString(ship.ExpiredAt, true);

    public void ShowPlayerName(bool state, string name, Color nameColor) =>
        (TitleName.Node.Active, TitleName.Text, TitleName.Color) = (state, name, nameColor);

    public void SetHasChosenState(bool isChosen) => HasChosen.Active = isChosen;

    /// <summary>
    /// Compares types and not records, so cards of the same type are framed together.
    /// </summary>
    public void FouceShipItem(PlayerShip ship) => FrameSelect.Active = ship.PiShipId == _typeId;

    public void FouceShipItemFlase() => FrameSelect.Active = false;

    private void ShowSeasonTag(ShipProto type)
    {
        TopRightTag.Active = type.SeasonPassExclusive;
        // Looks at the PlayerShip property alone, so a card without it is never darkened, even if
        // SetData found a ship of the player's.
        BlackMask.Active = PlayerShip is { } own && UserData.Instance.IsShipExpired(own);
        if (type.SeasonPassExclusive)
            TopRightTag.GetBelow<Label>()!.Text = PlayerShip is { } ship
                ? GameUtil.CountDownTimeFormatStringForSeasonItem(ship.SeasonPassExclusive, ship.LeaseExpirationTime, true, false)
                : Localized.Text("RentTag");
    }

    /// <summary>
    /// If neither a set record nor an own ship exists, the callback gets a blank record with just
    /// the type id, so it can rely on that field and no other.
    /// </summary>
    private void OnClick() =>
        _clicked?.Invoke(PlayerShip ?? UserData.Instance.GetShipByProto(_typeId) ?? new PlayerShip { PiShipId = _typeId });
}
