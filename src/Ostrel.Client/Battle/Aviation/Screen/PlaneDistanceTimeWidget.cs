using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Beside a point of the sea in the top view: which planes fly there, how long it takes, and how far it is.</summary>
public sealed class PlaneDistanceTimeWidget : Component
{
    public Sprite Icon = null!,
        IconBackground = null!;
    public Numerals Time = null!,
        Distance = null!;
    public Color AllianceColor,
        EmptyColor;

    /// <summary>From the point to the widget, in canvas units.</summary>
    public Vector2 Offset;

    public bool Visible { get; set; } = true;

    public static string IconOf(PlaneType type) =>
        type switch
        {
            PlaneType.Torpedo => "airplanetorpedo",
            PlaneType.Bomber => "airplanebomb",
            _ => "airplanebattle1",
        };

    public void SetPlaneType(PlaneType type) =>
        (Icon.Name, IconBackground.Name, Icon.Color) = (IconOf(type), IconOf(type) + "BG", AllianceColor);

    public void SetAmmunitionExhausted(bool flag) => Icon.Color = flag ? EmptyColor : AllianceColor;

    public void HideDistance() => Distance.Node.Active = false;

    public void Refresh(Vector3 position, Vector3 target, float speed)
    {
        bool shows = Visible && GameCameraController.Instance is { IsCarrierView: true };
        HudPoint point = shows ? HudPoint.Of(target with { Y = 0 }) : default;
        Node.Need<Widget>().Alpha = point.IsInFront ? 1 : 0;
        if (!point.IsInFront)
            return;
        Node.Position = new Vector3(point.Position + Offset, 0);
        float distance = Vector3.Distance(position, target);
        Distance.ShowDistance(distance);
        Time.ShowNumber(distance / speed, "0.0", "miaoLab");
    }
}
