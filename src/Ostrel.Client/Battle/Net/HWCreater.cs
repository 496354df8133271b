/*
 * Brings ships into a battle by two routes that meet in Place, which keeps one ship for each
 * player id and reuses it when that player is created again. The game server's list comes in
 * through CreateShip(ShipObject), which sets the network id itself. A creation sent with CreateEx
 * arrives in Run, by way of HWManager.RunCreation, which assigns the id after the handler returns.
 * Squadrons are made only along with a new ship.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Builds the networked objects of a battle. Every client runs the same handler with the same arguments.</summary>
public static partial class HWCreater
{
    /// <summary>
    /// Travels as the creation id and is matched in Run, so clients in the same battle must agree
    /// on it.
    /// </summary>
    public const byte ShipCreation = 14;

    /// <summary>Asks for a ship on every client.</summary>
    public static void CreateShip(string path, bool persistent, Vector3 position, Quaternion rotation, long playerId, long ownerId) =>
        HWManager.CreateEx(ShipCreation, persistent, path, position, rotation, playerId, ownerId);

    /// <summary>Builds a ship of the server's list, under the id that the server chose.</summary>
    public static GameShip? CreateShip(ShipObject listed)
    {
        if (GameDataManager.ShareManager.GetShipProto(listed.PiShipId) is not { } type)
        {
            Log.Default.ErrorFormat("unknown ship {0}", listed.PiShipId);
            return null;
        }
        (Vector3 position, Quaternion rotation) = GameDataManager.ShareManager.GetPositonAndRotationByLocation(listed.Location ?? new());
        // Has to be asked before Place, which registers the ship; afterwards the lookup would find
        // it and no squadrons would be made.
        bool isNew = BattleManager.Current.GetGameShip(listed.PlayerId) is null;
        if (Place(type.AssetPath, position, rotation, listed.PlayerId, listed.OnwerId) is not { } ship)
            return null;
        // Moves the ship from any earlier id to this one in the registry; Assign keeps the low 24
        // bits.
        ship.identity.Assign((uint)listed.UniqueId);
        if (isNew)
            OnCreatePlanes(listed, ship);
        return ship;
    }

    public static GameShip? OnCreateShip(string path, Vector3 position, Quaternion rotation, long playerId, long ownerId)
    {
        bool isNew = BattleManager.Current.GetGameShip(playerId) is null;
        if (Place(path, position, rotation, playerId, ownerId) is not { } ship)
            return null;
        // Outside PVP no server lists the squadrons, so the list is made up here, and only for a
        // new ship, lest a respawn double them.
        if (BattleManager.Mode != BattleManager.BattleMode.PVP)
        {
            if (isNew)
                OnCreatePlanes(ListLocalShip(ship), ship);
        }
        else if (ownerId == HWManager.playerID)
        {
            // Only the owner's client reports, so the server hears of the ship once. 0 stands for
            // his own ship; another ship that he owns goes by its player id and is also claimed
            // with ControlRobot.
            long named = ship.IsLocalPlayer ? 0 : playerId;
            BattleManager.Current.Reports.SendId(HawserPacket.Packet.Respawn, named);
            if (!ship.IsLocalPlayer)
                BattleManager.Current.Reports.SendId(HawserPacket.Packet.ControlRobot, named);
        }
        return ship;
    }

    /// <summary>Runs a creation handler; null if the id or the arguments fit none.</summary>
    internal static Node? Run(byte creationId, string template, object?[] arguments)
    {
        // The pattern checks the number, order and types of the arguments, which must match what
        // CreateShip passes to CreateEx. A ship creation that does not fit goes on to the default
        // branch.
        switch (creationId, arguments)
        {
            case (ShipCreation, [Vector3 position, Quaternion rotation, long playerId, long ownerId]):
                return OnCreateShip(template, position, rotation, playerId, ownerId)?.Node;
            default:
                if (CreateProjectile(creationId, arguments) is { } projectile)
                    return projectile.Node;
                HWManager.Instance.LogPeerError($"[Hawser] Failed to call RCC #{creationId}.\nIs its creation handler registered?");
                return null;
        }
    }

    /// <summary>What a server would list for a ship of a local battle: a carrier's squadrons get local ids.</summary>
    private static ShipObject ListLocalShip(GameShip ship)
    {
        var listed = new ShipObject
        {
            OnwerId = HWManager.playerID,
            PlayerId = ship.playerId,
            PiShipId = ship.shipProtoId,
        };
        // One entry per aircraft, bombers first: counts of 4 and 2 give six entries with six
        // different ids, and a count of 0 adds none.
        foreach (
            (PlaneType type, long count) in new[]
            {
                (PlaneType.Bomber, ship.AirplaneArrayBomber),
                (PlaneType.Torpedo, ship.AirplaneArrayTorpedo),
            }
        )
            for (int i = 0; i < count; i++)
                listed.Planes.Add(new PlaneObject { UniqueId = (int)HWManager.NextLocalId(), Type = type });
        return listed;
    }

    private static GameShip? Place(string path, Vector3 position, Quaternion rotation, long playerId, long ownerId)
    {
        Log.Default.InfoFormat("CreateShip playerId:{0} ownerId:{1}", playerId, ownerId);
        BattleManager battle = BattleManager.Current;
        // In PVP a ship is placed only for a player whom the battle data already knows.
        if (BattleManager.Mode == BattleManager.BattleMode.PVP && battle.GetPlayerBattleData(playerId) is null)
            return null;
        GameShip? ship = battle.GetGameShip(playerId);
        if (ship is null)
        {
            if (Engine.Current.Assets.Get<ShipPrefab>(path) is not { } prefab)
            {
                Log.Default.Error("Unable to load " + path);
                return null;
            }
            ship = prefab.Spawn(position, rotation, battle.GetPlayerBattlePlayerShip(playerId)?.PlayerShip);
            // Set before the node is activated and the ship added, because isMine falls back on
            // who asked for the creation while there is no owner.
            ship.identity.ownerID = ownerId;
            ship.SetPlayerId(playerId);
            ship.Node.Active = true;
            battle.AddGameShip(ship);
        }
        // A ship that already exists may have changed hands, so the owner is set here too; path,
        // position and rotation are used only for spawning.
        ship.identity.ownerID = ownerId;
        ship.Node.Need<GameShipRemote>().Reorganize();
        if (ship.IsLocalPlayer && ship.shipProto is { } type)
            battle.SetPlayerShipType(type.KeyName);
        return ship;
    }
}
