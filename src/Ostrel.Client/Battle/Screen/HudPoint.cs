using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Where a point of the world shows on the battle screen. Ask in the late frame: the camera has moved by then.</summary>
/// <param name="Position">In canvas units from the middle, y up. A point behind the camera keeps its side.</param>
/// <param name="Depth">How far in front of the camera; negative behind it, and without a camera.</param>
/// <param name="HalfScreen">From the middle of the canvas to its upper right corner.</param>
public readonly record struct HudPoint(Vector2 Position, float Depth, Vector2 HalfScreen)
{
    private const float NearestDepth = 0.01f;

    public bool IsInFront => Depth > 0;

    public static HudPoint Of(Vector3 world)
    {
        if (GameScene.Instance is not { } scene || scene.Engine.Graphics.MainCamera is not { } camera)
            return new HudPoint(Vector2.Zero, -1, Vector2.Zero);
        Vector2 half = scene.Screen.Size / 2;
        Vector3 seen = camera.Node.WorldPose.ToInside(world);
        float halfView = MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2) * MathF.Max(MathF.Abs(seen.Z), NearestDepth);
        return new HudPoint(seen.AsVector2() * (half.Y / halfView), seen.Z, half);
    }

    /// <param name="margin">Kept from the edges; negative to count what reaches in from outside.</param>
    public bool IsOnScreen(float margin = 0) =>
        IsInFront && MathF.Abs(Position.X) <= HalfScreen.X - margin && MathF.Abs(Position.Y) <= HalfScreen.Y - margin;

    /// <summary>The point itself while it is on the screen, else the place at the edge that lies towards it.</summary>
    public Vector2 AtEdge(float margin)
    {
        if (IsOnScreen(margin))
            return Position;
        Vector2 room = Vector2.Max(HalfScreen - new Vector2(margin), Vector2.One),
            way = Position == Vector2.Zero ? -Vector2.UnitY : Position;
        return way / MathF.Max(MathF.Abs(way.X) / room.X, MathF.Abs(way.Y) / room.Y);
    }
}
