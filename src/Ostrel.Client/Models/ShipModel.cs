using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>Where a hit counts as one on armour, on the plain hull or on what stands above the deck.</summary>
public enum HitZoneKind
{
    ArmorBody,
    NormalBody,
    TopBody,
}

public readonly record struct HitZone(HitZoneKind Kind, Vector3 Center, Vector3 Size);

public readonly record struct PlanePoint(PlaneKind Kind, Vector3 At);

/// <summary>A weapon of a model: it turns around its place and its barrels rise around the trunnion.</summary>
public sealed record ModelMount
{
    public required Mount Plan { get; init; }

    public required Vector3 At { get; init; }

    public required Vector3 Trunnion { get; init; }

    /// <summary>Muzzles as seen from the trunnion.</summary>
    public required Vector3[] Muzzles { get; init; }

    /// <summary>What turns, near and at middle distance; from afar the hull's own mesh shows the weapon.</summary>
    public Mesh?[] House { get; init; } = [null, null];

    /// <summary>What rises, likewise.</summary>
    public Mesh?[] Cannons { get; init; } = [null, null];
}

/// <summary>
/// A finished ship in scene units, bow towards +z, waterline at y = 0. Meshes are shared: many ships may show one model.
/// </summary>
public sealed record ShipModel
{
    /// <summary>What she was built from.</summary>
    public required ShipPlan Plan { get; init; }

    /// <summary>The hull with all that doesn't move: near, middle and far.</summary>
    public required Mesh[] Hull { get; init; }

    public required ModelMount[] Mounts { get; init; }

    /// <summary>Planes parked on a carrier's deck, near and at middle distance.</summary>
    public required Mesh?[] DeckPlanes { get; init; }

    /// <summary>Where a carrier's squadrons take off and land, one place for each kind of plane.</summary>
    public required PlanePoint[] PlanePoints { get; init; }

    /// <summary>The box around hull and deckhouses that the physics floats and that cameras measure.</summary>
    public required Bounds Box { get; init; }

    public required HitZone[] HitZones { get; init; }

    /// <summary>Where fires burn, from the bow to the stern; damage messages carry the index.</summary>
    public required Vector3[] FirePoints { get; init; }

    public Vector3[] FunnelMouths { get; init; } = [];

    /// <summary>Where the stem cuts the water.</summary>
    public required Vector3 Stem { get; init; }

    /// <summary>A raked bow reaches far beyond it.</summary>
    public float WaterlineLength => Stem.Z * 2;

    /// <summary>Foot of the ensign's staff.</summary>
    public required Vector3 FlagAt { get; init; }

    /// <summary>The ensign, around its foot: a diving submarine takes it in.</summary>
    public required Mesh Flag { get; init; }
}
