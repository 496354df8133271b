/*
 * Requests the use of a consumable when a robot ship needs one. OnTick asks the subclass through
 * IsNeeded, then FindUsable searches the player's slots for an item of the subclass's sub-family
 * that CanUseItem allows at this moment. Subclasses supply the sub-family name and, where needed,
 * a test of the ship's state. Nothing is remembered between ticks, so each tick decides afresh.
 */
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Uses the first usable item of a sub-family whenever it is needed, and never ends. Robots use items only in a match.</summary>
public abstract class ConsumableTask(string subFamily) : ShipAction
{
    /// <summary>The rules refuse an item that would do nothing, so some need no test of their own.</summary>
    protected virtual bool IsNeeded => true;

    /// <summary>
    /// One mount still loading is enough. An empty list gives false, so a ship without such mounts
    /// does not ask for the item.
    /// </summary>
    protected static bool IsAnyReloading(List<LSTurret> mounts) => mounts.Exists(static mount => !mount.IsReloadReady());

    protected sealed override BehaviorStatus OnTick()
    {
        if (BattleManager.IsMatch && IsNeeded && FindUsable() is { } itemId)
            Ship.Battle.Reports.Send(HawserPacket.Packet.UseItem, new UseItemRequest { ItemId = itemId, PlayerId = Ship.playerId });
        return BehaviorStatus.Running;
    }

    private long? FindUsable()
    {
        if (Ship.Battle.GetPlayerBattleData(Ship.playerId) is not { } player)
            return null;
        // Slots are tried in their order and the first match wins. An id missing from the
        // dictionary yields null, which does not equal the sub-family, so its slot is passed over.
        foreach (PlayerShipConsumeSlot slot in player.ShipData.ShipData.ConsumeSlots)
            if (
                ItemManager.ItemDictionary.GetValueOrDefault(slot.ConsumeItemId)?.SubFamilie.KeyName == subFamily
                && player.ItemData.GetPlayerItem(slot.ConsumeItemId) is { } item
                && player.CanUseItem(item, Ship.Battle.Rules.Now, out _)
            )
                return slot.ConsumeItemId;
        return null;
    }
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseAutoLoaderConsume() : ConsumableTask("loader")
{
    protected override bool IsNeeded => IsAnyReloading(Ship.Weapons.MainGuns);
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseDeffenceAirConsume() : ConsumableTask("DefenseAA")
{
    protected override bool IsNeeded => IsAnyReloading(Ship.Weapons.AntiAircraftGuns);
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseDurationFixConsume() : ConsumableTask("repair")
{
    protected override bool IsNeeded => Ship.DurabilityRate <= 0.8f;
}

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseFixConsume() : ConsumableTask("damage_control");

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseFoxConsume() : ConsumableTask("smoke_generator");

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseOxygenConsume() : ConsumableTask("supply_oxygen")
{
    /// <summary>
    /// The limit is inclusive: with a capacity of 100, the item is wanted from 60 points down.
    /// </summary>
    protected override bool IsNeeded => Ship.CurOxygen / Ship.oxygenCapability <= 0.6f;
}

/// <summary>
/// The sub-family is compared as a whole, so "engine_boost" does not pick up an "engine_boost2"
/// item.
/// </summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseSpeedConsume() : ConsumableTask("engine_boost");

[TaskGroup(RobotSenses.ShipAI)]
public sealed class UseSuperSpeedConsume() : ConsumableTask("engine_boost2");
