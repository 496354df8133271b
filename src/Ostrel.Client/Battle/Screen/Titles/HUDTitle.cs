/*
 * Each setter here writes one aspect of the title straight into its widgets, and the owner calls
 * them: target, name, ship, rank and VIP level once after spawning, then durability, distance,
 * voice and lock as the battle runs. The setters are cheap enough to call every frame because two
 * pieces of state hold work back: the last durability pair skips unchanged bars, and a time stamp
 * limits how often the distance is redrawn. Damage numbers go their own way through AddText, which
 * turns colour and size names into the values set on this component.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

public enum HudTextColor
{
    normal,
    buff,
    underAttack,
}

public enum HudTextFontSize
{
    small,
    middle,
    large,
}

/// <summary>What floats over a ship: side and class, distance, durability, names, statuses and damage numbers.</summary>
public sealed partial class HUDTitle : Component
{
    /// <summary>
    /// In seconds. SetDistance may come every frame, but the digits change at most twice a second.
    /// </summary>
    private const double DistancePeriod = 0.5;

    public HudFollower Follow = null!;
    public HUDText Text = null!;
    public Label Title = null!,
        ShipName = null!;
    public Sprite Plate = null!,
        ShipTypeIcon = null!,
        ShipGrate = null!,
        PlayerRank = null!,
        VipIcon = null!;
    public Widget Bar = null!;
    public Sprite Slide = null!,
        SliderAnimation = null!;
    public Numerals BloodValue = null!,
        Distance = null!;
    public Node BuffGrid = null!,
        Microphone = null!,
        TargetLockedFlag = null!;
    public Template BuffIconSprite = null!;
    public Color normalColor,
        buffColor,
        underAttackColor;
    public float smallFontSize,
        middleFontSize,
        largeFontSize;

    private double _nextDistanceAt;
    /// <summary>
    /// A negative total means that no bar has been drawn yet, which SetBar uses to place the first
    /// value without an animation.
    /// </summary>
    private (float Value, float Total) _bar = (-1, -1);
    private bool _isUnderSniper;

    public bool IsAlly { get; private set; }

    public bool IsLocked => TargetLockedFlag.Active;

    /// <summary>It is switched on, and its ship is on the screen.</summary>
    public bool IsVisible => HUDContainer.IsShown && Follow.Point.IsOnScreen(-Follow.Margin);

    public void SetTarget(Node ship, float height) => (Follow.Target, Follow.WorldOffset) = (ship, new Vector3(0, height, 0));

    /// <summary>Damage numbers stay: the own ship has nothing else, and a sinking ship's last number must be read.</summary>
    public void ShowDetails(bool isShown) => HUDContainer.Node.Active = Stem.Node.Active = isShown;

    /// <summary>
    /// The side decides the plate and the shared colour of plate, slide and stem. The name gets
    /// that colour mixed with white.
    /// </summary>
    public void SetTitleAndType(string title, GameShip.GameShipType type, bool isAlly)
    {
        (Title.Text, Plate.Name, ShipTypeIcon.Name) = (title, ShipSymbols.PlateOf(isAlly), ShipSymbols.Of(type));
        IsAlly = isAlly;
        Color color = ShipSymbols.ColorOf(isAlly);
        (Plate.Color, Slide.Color, Stem.Color) = (color, color, color);
        Title.Color = Color.Mix(color, Color.White, 0.35f);
    }

    public void SetShip(ShipProto type)
    {
        ShipName.Key = type.NameKey;
        ShipName.Color = Engine.Assets.Style.Color(type.CanBuyByDiamond ? "premium" : "text");
        GameUtil.SetShipGrageSprite(ShipGrate, type, restrict: false);
    }

    public void SetRank(long merit)
    {
        // The switch decides only whether the icon shows; its sprite is set either way.
        PlayerRank.Node.Active = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.Rangking);
        GameUtil.SetPlayerRankSprite(PlayerRank, GameDataManager.ShareManager.GetMeritLevel(merit).level);
    }

    public void SetVIPLevel(long level)
    {
        // Level 0 or below hides the icon. Level 3 picks the sprite "V3".
        VipIcon.Node.Active = level > 0 && SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShowVip);
        VipIcon.Name = $"V{level}";
    }

    /// <summary>What a hit took stays white for a moment.</summary>
    public void SetBar(float value, float total)
    {
        // Without this, a call in each frame would restart the one-second tween again and again.
        if (_bar == (value, total))
            return;
        // A total of zero gives an empty bar instead of a division by zero.
        float ratio = total > 0 ? value / total : 0;
        // The first value fills both bars at once. Later ones move Slide at once and let
        // SliderAnimation catch up: from 800/1000 to 600/1000, Slide jumps to 0.6 while the other
        // takes a second to get there.
        if (_bar.Total < 0)
            SliderAnimation.Fill = ratio;
        else
            SliderAnimation.Node.Need<TweenFill>().Go(ratio, seconds: 1);
        (_bar, Slide.Fill) = ((value, total), ratio);
        // Sixteen characters leave fifteen for both numbers beside the slash. Fractions are cut
        // off, so 812.7 of 1000 reads "812/1000", eight characters.
        Span<char> text = stackalloc char[16];
        ((int)value).TryFormat(text, out int length);
        text[length++] = '/';
        ((int)total).TryFormat(text[length..], out int rest);
        BloodValue.Show(text[..(length + rest)]);
    }

    /// <param name="distance">In scene units.</param>
    public void SetDistance(float distance)
    {
        // Set before the early return, so that a call which skips the redraw still counts as
        // having a distance.
        _hasDistance = true;
        if (Engine.Time.Now < _nextDistanceAt)
            return;
        _nextDistanceAt = Engine.Time.Now + DistancePeriod;
        Distance.ShowDistance(distance);
    }

    public void HideDistance() => _hasDistance = false;

    public void SetVoice(bool isOpenMic) => Microphone.Active = isOpenMic;

    public void SetBuff(IEnumerable<(BuffStatus Kind, int Count)> buffs) =>
        BuffGrid.FillRows(
            BuffIconSprite,
            buffs,
            static (icon, buff) =>
            {
                icon.Need<Sprite>().Name = StatusIcons.Of(buff.Kind);
                // A single status shows no number; only two or more are counted.
                icon.Part<Label>("value").Text = buff.Count > 1 ? buff.Count.ToString() : "";
            }
        );

    /// <summary>
    /// Restarts the tweens on each call, so a caller should check IsLocked first if the mark may
    /// already be there.
    /// </summary>
    public void MarkedAsLocked()
    {
        TargetLockedFlag.Active = true;
        TargetLockedFlag.RestartTweens();
    }

    public void Unlock() => TargetLockedFlag.Active = false;

    /// <summary>
    /// Values without a case of their own fall back to the normal colour and the small size.
    /// </summary>
    public void AddText(float number, HudTextColor color, HudTextFontSize size, Vector2 pos, bool isCombo, BattleAttackType damageType) =>
        Text.Add(
            number,
            color switch
            {
                HudTextColor.buff => buffColor,
                HudTextColor.underAttack => underAttackColor,
                _ => normalColor,
            },
            size switch
            {
                HudTextFontSize.large => largeFontSize,
                HudTextFontSize.middle => middleFontSize,
                _ => smallFontSize,
            },
            pos,
            isCombo,
            damageType
        );

    /// <summary>
    /// Only a message with exactly one argument, true, switches this on; any other switches it off.
    /// </summary>
    protected override void OnCreated() => this.Observe(SniperTopics.ModeChanged, args => _isUnderSniper = args is [true]);
}
