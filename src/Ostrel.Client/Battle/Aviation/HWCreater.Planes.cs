/*
 * Turns a carrier's listed squadrons into live planes: each new entry becomes data on the player's
 * battle record and a spawned node known to the battle and the deck, which hears once at the end
 * that the set is complete.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

public static partial class HWCreater
{
    /// <summary>Builds the squadrons that are listed with a carrier.</summary>
    public static void OnCreatePlanes(ShipObject listed, GameShip carrier)
    {
        if (listed.Planes.Count == 0 || carrier.Battle.GetPlayerBattleData(carrier.playerId) is not { } player)
            return;
        CarrierPlaneController deck = carrier.Node.GetOrAdd<CarrierPlaneController>();
        foreach (PlaneObject entry in listed.Planes)
        {
            // A squadron that the battle already has is skipped, so a repeated listing adds only
            // new ones.
            if (
                carrier.Battle.GetGamePlane(entry.UniqueId) is not null
                || PlaneData.Create(entry.UniqueId, entry.Type, player.ShipData) is not { } data
            )
                continue;
            player.AddPlane(data);
            // Not a child of the carrier, which would drag it along in flight.
            Node node = carrier.Engine.Assets.Template($"Planes/{entry.Type}Plane")!.Spawn();
            GamePlane plane = node.Need<GamePlane>();
            // Data and owner are set before activation: a PlaneHud beside the plane reads both the
            // data and the carrier in OnCreated.
            plane.SetData(data, carrier, deck.GetPlaneBornPosition(entry.Type));
            plane.identity.ownerID = carrier.identity.ownerID;
            node.Active = true;
            plane.identity.Assign((uint)entry.UniqueId);
            carrier.Battle.AddGamePlane(plane);
            deck.AddPlane(plane);
        }
        deck.OnPlanesCreateFinished();
    }
}
