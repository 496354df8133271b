using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps shafts of light, which are particles below this node, ahead of a dived camera and along the sun's rays.</summary>
public sealed class GodsRay : Component
{
    private const float Ahead = 14;

    protected override void OnFrame()
    {
        if (Engine.Graphics.MainCamera?.Node is not { } eye)
            return;
        Node.Position = (eye.Position + eye.Forward * Ahead) with { Y = -3 };
        // The surface bends the rays towards the vertical.
        Vector3 toSun = Engine.Graphics.Sky?.Light.Source ?? Vector3.UnitY;
        Node.Rotation = Angles.LookAlong(new Vector3(toSun.X * -0.45f + 0.01f, -1, toSun.Z * -0.45f));
    }
}
