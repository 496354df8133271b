/*
 * Keeps a status panel in step with the ship under the camera. Each frame OnFrame asks
 * GameCameraController for the followed ship, lets SwitchShip fill the parts that change only with
 * the ship, then refreshes the label, the bars and the alarms. _ship outlives the camera's target,
 * so the panel goes on reading the last ship while none is followed. RefreshBloodLabel must run
 * before RefreshBars, because it sets the time in _trailAt from which the trailing bar may move.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The status panel of the ship that the camera follows. It keeps the last one while the camera follows none.</summary>
public sealed class BattleCrosshair : Component
{
    private const float LowPart = 0.25f,
        TrailWait = 0.5f,
        TrailPerSecond = 4,
        BarShade = 0.7f;

    public Node Panel = null!,
        RedAlert = null!;
    public Label NameLabel = null!,
        ShipNameLabel = null!,
        BloodLabel = null!;
    public Sprite VipIcon = null!,
        ShipGrade = null!,
        ShipType = null!;

    /// <summary>The second bar lies behind the first. It shows what was just lost in red, and what is being repaired in green.</summary>
    public ProgressBar BloodSlider = null!,
        BloodAnimationSlider = null!;
    public AirGauge Air = null!;
    public Color WholeColor,
        LowColor,
        PremiumColor;

    private GameShip? _ship;
    /// <summary>
    /// The numbers now on the label. They spare building the text while nothing changes, and tell a
    /// loss from a repair.
    /// </summary>
    private (long Current, long Most) _shown;
    private float _trailing;
    private double _trailAt;

    protected override void OnFrame()
    {
        GameShip? followed = GameCameraController.Instance?.FollowedShip;
        if (followed is not null && followed != _ship)
            SwitchShip(followed);
        if (_ship is null)
            return;
        // A sunk ship counts as empty whatever durability it still reports, here and in the label.
        float part = _ship.isSunk ? 0 : Math.Clamp(_ship.DurabilityRate, 0, 1);
        RefreshBloodLabel(_ship);
        RefreshBars(part);
        // The alarm needs the camera on the ship, so it goes out on a panel that merely remembers
        // one.
        RedAlert.Active = _ship == followed && part < LowPart;
        Air.Show(followed is { IsLocalPlayer: true, ShipType: GameShip.GameShipType.Submarine } ? followed : null);
    }

    /// <summary>
    /// Starts _trailing at the new ship's own rate, so the bars do not slide over from the value of
    /// the previous ship.
    /// </summary>
    private void SwitchShip(GameShip ship)
    {
        (_ship, _trailing, Panel.Active) = (ship, ship.DurabilityRate, true);
        long vip = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShowVip) ? ship.Battle.GetPlayerVIPLevel(ship.playerId) : 0;
        NameLabel.Text = ship.Battle.GetPlayerName(ship.playerId);
        NameLabel.Color = vip > 0 ? PremiumColor : Engine.Assets.Style.Color("soft");
        (VipIcon.Node.Active, VipIcon.Name) = (vip > 0, $"V{vip}");
        if (ship.shipProto is not { } type)
            return;
        ShipNameLabel.Key = type.NameKey;
        GameUtil.SetShipTypeSprite(ShipType, PremiumColor, GameUtil.IsEliteShip(ship.ShipData?.ShipData), type, false, ShipNameLabel);
        GameUtil.SetShipGrageSprite(ShipGrade, type, restrict: false);
    }

    private void RefreshBloodLabel(GameShip ship)
    {
        long most = (long)ship.durability,
            current = ship.isSunk ? 0 : Math.Clamp((long)ship.CurDurability, 0, most);
        if ((current, most) == _shown)
            return;
        (_shown, _trailAt, BloodLabel.Text) = (
            (current, most),
            Engine.Time.Now + (current < _shown.Current ? TrailWait : 0),
            $"{current}/{most}"
        );
    }

    private void RefreshBars(float part)
    {
        // After a loss the trail holds for TrailWait; after a repair it moves at once. The snap
        // below 0.001 ends an approach that would otherwise go on in ever smaller steps.
        if (Engine.Time.Now >= _trailAt)
            _trailing =
                MathF.Abs(_trailing - part) < 0.001f
                    ? part
                    : float.Lerp(_trailing, part, Smoothing.Part(TrailPerSecond, Engine.Time.Delta));
        (BloodSlider.Value, BloodAnimationSlider.Value) = (MathF.Min(part, _trailing), MathF.Max(part, _trailing));
        // The front bar takes the smaller value and the back bar the larger. A fall from 0.8 to
        // 0.6 gives 0.6 in front of 0.8 in LowColor; a repair from 0.6 to 0.8 gives the same two
        // lengths, but with WholeColor behind.
        BloodSlider.Front!.Color = Color.Mix(Color.Black, part < LowPart ? LowColor : WholeColor, BarShade);
        BloodAnimationSlider.Front!.Color = _trailing > part ? LowColor : WholeColor;
    }
}
