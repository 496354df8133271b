/*
 * Keeps one chevron near the bottom of the camera's view, visible only between the stick's move
 * and end signals. The shape is built once at the start; after that only the node moves, turned by
 * UpdatePathTip and placed every late frame.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>An arrow in front of the camera that points along a given course while the stick is pushed.</summary>
[Single]
public sealed class ShipMovePathTipController : Component
{
    private const float Distance = 25,
        PixelsAboveBottom = 85,
        Size = 1.5f;

    public static ShipMovePathTipController? Instance => Engine.Current.Singles.Get<ShipMovePathTipController>();

    public void UpdatePathTip(Vector3 course) => Node.Rotation = Angles.ToRotation(0, Angles.YawOf(course));

    protected override void OnStarted()
    {
        WaterShapes shapes = Node.GetOrAdd<WaterShapes>();
        shapes.Chevron(Vector3.Zero, 0, Size, Color.White);
        shapes.End();
        this.Observe(GameJoystick.OnStickMove, _ => Node.Active = true);
        this.Observe(GameJoystick.OnStickMoveEnd, () => Node.Active = false);
        Node.Active = false;
    }

    protected override void OnLateFrame()
    {
        // The viewport takes fractions, so the pixel margin is divided by the window height: 85 of
        // 850 gives 0.1.
        if (Engine.Graphics.MainCamera is { } camera)
            Node.Position = camera.ViewportToWorld(new Vector3(0.5f, PixelsAboveBottom / Engine.Ui.WindowSize.Y, Distance));
    }
}
