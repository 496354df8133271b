/*
 * Sets up a carrier battle for the aviation tests and shortens the way to its squadrons, spare
 * planes and losses. The constructor hooks its handlers to the enemy's radar and to damage before
 * it plays the first half second; after that the test drives Battle itself. LeavePlanes works by
 * packet, with a durability of planes times the maximum of one plane, so 0 wipes a squadron out.
 */
using System.Numerics;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>The player's carrier at the origin and one enemy who is always spotted. Records the hits on her.</summary>
internal sealed class Airfield : IDisposable
{
    public Airfield(string enemy = "Iowa", Vector3? at = null, float heading = 90, bool hasFlak = false)
    {
        Battle = new TestBattle("Essex", new SkirmishShip(enemy, at ?? new Vector3(0, 0, 300), heading));
        // Flak is off unless asked for, so that squadrons do not lose planes in tests about
        // something else.
        Battle.Enemy.Node.Need<ShipAntiAircraftController>().Enabled = hasFlak;
        Battle.Enemy.Radar.Scanned.Add(SpotEnemy);
        Battle.Manager.DamageApplied.Add(hit => Hits.Add(hit.AttackType));
        Battle.Play(0.5);
    }

    public TestBattle Battle { get; }

    /// <summary>
    /// Read at each scan of the enemy's radar, so a test can clear it in mid-battle and let her
    /// drop out of sight.
    /// </summary>
    public bool KeepsEnemySpotted { get; set; } = true;

    public List<BattleAttackType> Hits { get; } = [];

    public CarrierPlaneController Deck => Battle.Own.Node.Need<CarrierPlaneController>();

    public GameTorpedoPlane Torpedoes => Deck.Planes.OfType<GameTorpedoPlane>().First();

    public GameBomberPlane Bombers => Deck.Planes.OfType<GameBomberPlane>().First();

    /// <summary>
    /// Counts only the spare planes below; those in the squadron itself are in
    /// Data.TeamAlivePlanes.
    /// </summary>
    public int Garage(GamePlane plane) => plane.Data.Ship.GetPlanesFromGarage(plane.PlaneType);

    /// <summary>As the rules report it.</summary>
    public void LeavePlanes(GamePlane plane, double planes) =>
        Battle.Manager.OnPlaneDamageNotify(
            new PlaneDamagePacket { UnderAttackObjectId = plane.PlaneId, Durability = (int)(planes * plane.Data.MaxDurability) }
        );

    public void Dispose() => Battle.Dispose();

    private void SpotEnemy()
    {
        if (KeepsEnemySpotted)
            Battle.Enemy.Spot();
    }
}
