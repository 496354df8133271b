using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>How much a title shows; each adds to the one before.</summary>
public enum HudStatus
{
    ship,
    ship_distance,
    ship_distance_blood,
    normal_all,
}

/// <remarks>Which rows show, and how far the title has moved to make room for others.</remarks>
public sealed partial class HUDTitle
{
    /// <summary>A title that had to show less keeps to that for a while, so that it does not flicker.</summary>
    private const double CrowdedSeconds = 1.5;

    private const float SniperScale = 1.25f,
        GlideRate = 12,
        MarkerWidth = 48,
        BadgesWidth = 80,
        AllyRank = 1000;

    /// <summary>A friend's title fades where it would hide what the player aims at.</summary>
    private const float AimRadius = 260,
        FadedAlpha = 0.3f;

    private const float StemAlpha = 0.65f;

    private static readonly Vector2 s_tinyBar = new(MarkerWidth, 10),
        s_slimBar = new(104, 12),
        s_fullBar = new(164, 26),
        s_aroundValue = new(16, 2);

    public Widget HUDContainer = null!,
        PlayerRow = null!,
        ShipRow = null!,
        Marker = null!;

    /// <summary>Leads down to the ship from a title that has moved up.</summary>
    public Widget Stem = null!;

    private HudStatus? _shown;
    private double _crowdedUntil;
    private Vector2 _shift;
    private bool _hasDistance = true;

    /// <summary>What the title shows where there is room.</summary>
    public HudStatus Status { get; private set; }

    /// <summary>Titles of lower rank get their place first.</summary>
    internal float Rank => IsLocked ? 0 : (MathF.Abs(Follow.Point.Depth) + 1) * (IsAlly ? AllyRank : 1);

    internal HudStatus Allowed => !IsLocked && Engine.Time.RealNow < _crowdedUntil && _shown < Status ? _shown.Value : Status;

    private float Scale => IsLocked && _isUnderSniper ? SniperScale : 1;

    public void SetHudStatus(HudStatus status) => Status = status;

    internal Vector2 SizeOf(HudStatus status)
    {
        var size = new Vector2(MarkerWidth, Marker.Height);
        if (status >= HudStatus.ship_distance && _hasDistance)
            Stack(Distance.Size);
        if (Status >= HudStatus.ship_distance_blood)
            Stack(BarSize(status));
        if (status == HudStatus.normal_all)
            Stack(new Vector2(MathF.Max(Title.PrintedSize.X, ShipName.PrintedSize.X) + BadgesWidth, PlayerRow.Height + ShipRow.Height));
        return size * Scale;

        void Stack(Vector2 row) => size = new Vector2(MathF.Max(size.X, row.X), size.Y + row.Y);
    }

    internal void Fit(HudStatus status, Vector2 shift, bool hasRoom)
    {
        if (status < Allowed)
            _crowdedUntil = Engine.Time.RealNow + CrowdedSeconds;
        float glide = _shown is null ? 1 : 1 - MathF.Exp(-GlideRate * Engine.Time.RealDelta);
        _shift = Vector2.Lerp(_shift, shift, glide);
        _shown = status;
        Distance.Node.Active = status >= HudStatus.ship_distance && _hasDistance;
        Bar.Node.Active = Status >= HudStatus.ship_distance_blood;
        BuffGrid.Active = status >= HudStatus.ship_distance_blood;
        PlayerRow.Node.Active = ShipRow.Node.Active = status == HudStatus.normal_all;
        (Bar.Size, BloodValue.Node.Active) = (BarSize(status), IsLocked);
        float fromAim = (Follow.Point.Position + _shift).Length() / AimRadius;
        float alpha = IsAlly && _hasDistance ? Math.Clamp(fromAim * fromAim, FadedAlpha, 1) : 1;
        HUDContainer.Alpha = float.Lerp(HUDContainer.Alpha, hasRoom ? alpha : 0, glide);
        Stem.Alpha = HUDContainer.Alpha * StemAlpha;
        HUDContainer.Node.LocalPosition = new Vector3(Vector2.Round(_shift), 0);
        HUDContainer.Node.LocalScale = new Vector3(Scale, Scale, 1);
        Stem.Height = MathF.Max(MathF.Round(_shift.Y), 0);
    }

    /// <summary>
    /// In a crowd the bar shrinks, but a ship that is near enough to have one never loses it. That of the locked ship holds her figures,
    /// which small windows print larger.
    /// </summary>
    private Vector2 BarSize(HudStatus status) =>
        IsLocked ? Vector2.Max(s_fullBar, BloodValue.PrintedSize + s_aroundValue)
        : status >= HudStatus.ship_distance_blood ? s_slimBar
        : s_tinyBar;
}
