namespace Ostrel.Client.Battle;

/// <summary>The effects of a battle. Each is the template of its name in <c>content/FX</c>, with its sound.</summary>
public enum Effect
{
    /// <summary>A gun fires along the node's direction.</summary>
    Muzzle,
    FlakMuzzle,
    TorpedoLaunch,

    /// <summary>The water column of a shell or bomb that missed.</summary>
    Splash,

    /// <summary>A torpedo, mine or depth charge enters the water.</summary>
    SmallSplash,

    /// <summary>A shell strikes a ship or land.</summary>
    Hit,
    AirBurst,

    /// <summary>A bomb strikes.</summary>
    Explosion,

    /// <summary>What a torpedo, mine or depth charge throws up at the surface.</summary>
    WaterExplosion,
    UnderwaterExplosion,
    Flak,
    Sparks,
    AircraftBoom,

    /// <summary>A squadron leaves the deck, or comes down on it.</summary>
    PlaneTakeOff,
    PlaneLanding,
    ShipExplosion,

    // These run for as long as they are attached and active.

    /// <summary>Has the trails "head" and "tail", which their materials tint.</summary>
    Tracer,
    FlakTracer,
    TorpedoTrack,
    Bubbles,
    BurningPlane,
    PlaneEngine,
    Fire,
    DamageSmoke,
    EngineSmoke,
    MagazineSmoke,
    FunnelSmoke,
    BowSpray,

    /// <summary>Air, foam and oil around a hull that goes down.</summary>
    Foundering,
}
