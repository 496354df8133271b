using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>What the player aims at. <see cref="PlayerAim"/> keeps these; on every other ship they stay empty.</remarks>
public sealed partial class ShipRadar
{
    /// <summary>The point under the middle of the screen.</summary>
    public Node? aimTarget { get; internal set; }

    public GameShip? lockTarget
    {
        get => field.Exists() ? field : null;
        internal set;
    }

    /// <summary>From the camera to <see cref="aimTarget"/>, in scene units.</summary>
    public float AimDistance { get; internal set; }

    /// <summary>The spotted enemies in range and in sight, any of which could be locked.</summary>
    public List<GameShip> ScanTargets { get; } = [];

    /// <summary>A gun ship aims her torpedoes.</summary>
    public bool IsTorpedoMode { get; internal set; }
}
