using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps a light at a fixed distance from the main camera, shining towards it.</summary>
public sealed class LighFollowCamera : Component
{
    public float Distance = 100;

    protected override void OnLateFrame()
    {
        if (Engine.Graphics.MainCamera is { } camera)
            Node.Position = camera.Node.Position - Node.Forward * Distance;
    }
}
