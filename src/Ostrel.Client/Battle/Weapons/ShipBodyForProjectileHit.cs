/*
 * Turns the hit zones of a ship's model into query-only box colliders, each on its own child node
 * beside a component that names its armour type. A HullHit carries that component, from which
 * ShipHull.ProcessHit reads BodyType for its damage report.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>One armour zone of a hull. Projectiles meet only these; the box that floats the ship shares their faces.</summary>
public sealed class ShipBodyForProjectileHit : ShipComponent
{
    public const string Layer = "ShipBodyForProjectileHit";

    public BattleShipBodyType BodyType { get; private init; } = BattleShipBodyType.normalBody;

    internal static void Fit(Node ship, ShipModel model)
    {
        foreach (HitZone zone in model.HitZones)
        {
            // The layer number is looked up by name, so Layer must match a layer the engine knows.
            var node = new Node(zone.Kind.ToString(), ship) { Layer = ship.Engine.Layers.Number(Layer) };
            node.Add(
                new BoxCollider
                {
                    Center = zone.Center,
                    Size = zone.Size,
                    QueryOnly = true,
                }
            );
            // Zone kinds without a case of their own count as normalBody.
            node.Add(
                new ShipBodyForProjectileHit
                {
                    BodyType = zone.Kind switch
                    {
                        HitZoneKind.ArmorBody => BattleShipBodyType.armorBody,
                        HitZoneKind.TopBody => BattleShipBodyType.topBody,
                        _ => BattleShipBodyType.normalBody,
                    },
                }
            );
        }
    }
}
