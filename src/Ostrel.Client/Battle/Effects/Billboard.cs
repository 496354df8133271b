using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns its node to face the main camera.</summary>
public sealed class Billboard : Component
{
    protected override void OnLateFrame()
    {
        if (Engine.Graphics.MainCamera is { } camera)
            Node.LookAt(camera.Node.Position);
    }
}
