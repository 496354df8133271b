using System.Numerics;
using Orvanta.Common.Battle;

namespace Ostrel.Client.Models;

public enum MountKind
{
    Gun,
    Torpedo,
    DepthCharge,
    Mine,
    AntiAircraft,
}

/// <summary>A weapon on a ship, in metres: where it stands, where it faces at rest and how far it turns from there.</summary>
public sealed record Mount
{
    public required string Name { get; init; }

    public required MountKind Kind { get; init; }

    public required Vector3 At { get; init; }

    public float Yaw { get; init; }

    public float MinYaw { get; init; } = -145;

    public float MaxYaw { get; init; } = 145;

    /// <summary>Degrees that barrels sink, as a negative number: without that, guns could not aim at a ship alongside.</summary>
    public float MinPitch { get; init; } = -10;

    public float MaxPitch { get; init; } = 45;

    /// <summary>Fires only while turned this far to either side; null if it fires wherever it can turn.</summary>
    public (float From, float To)? Sector { get; init; }

    public AntiGunType FlakSize { get; init; }

    public bool Secondary { get; init; }

    public GunShape? Gun { get; init; }

    public TorpedoShape? Torpedo { get; init; }

    /// <summary>Muzzles of a weapon that has no shape of its own, as seen from the mount.</summary>
    public Vector3[] Hidden { get; init; } = [];

    /// <summary>The axis that barrels rise around, as seen from the mount.</summary>
    public Vector3 Trunnion => Gun?.Trunnion ?? (Torpedo is not null ? new Vector3(0, TorpedoShape.AxisHeight, 0) : Vector3.Zero);
}
