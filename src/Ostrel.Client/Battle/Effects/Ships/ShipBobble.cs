using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Rocks a model gently. It is tilted only while the frame is drawn, so aiming and hits never notice.</summary>
public sealed class ShipBobble : Component
{
    private static readonly Vector2 s_pace = new(0.7326f, 1.2265f),
        s_swing = new(0.75f, 1.5f);

    private readonly Vector2 _offset = new Vector2(Random.Shared.NextSingle(), Random.Shared.NextSingle()) * 10;

    public float strength = 1;

    protected override void OnCreated() => Enabled = Engine.Graphics.IsDrawn;

    protected override void OnLateFrame()
    {
        Vector2 tilt = Vector2.Sin(_offset + s_pace * (float)Engine.Time.Now) * s_swing * strength;
        Node.LocalAngles = new Vector3(tilt.X, 0, tilt.Y);
    }

    protected override void OnFrameEnd() => Node.LocalRotation = Quaternion.Identity;
}
