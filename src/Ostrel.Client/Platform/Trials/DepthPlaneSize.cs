using System.Numerics;
using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Spreads a plane under a whole map. A scene that still carries one is told to drop it.</summary>
public sealed class DepthPlaneSize : Component
{
    public float MapSize = 512;

    protected override void OnFrame()
    {
        Node.LocalPosition = new Vector3(MapSize / 2, 0, MapSize / 2);
        Node.LocalScale = new Vector3(MapSize + 30, MapSize + 30, 0);
        Log.Console.Error("This script should be deleted");
    }
}
