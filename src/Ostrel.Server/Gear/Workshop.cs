/*
 * Random draws give accessories their values: Make builds a new one, RollMajor replaces its main
 * property, and RaiseLevel lets its values grow. A pool is picked by weight, then Roll and Draw
 * turn it into a property with a number. Nothing is stored or paid for here; the caller adds the
 * result to the player and takes the costs.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Gear;
using Ostrel.Server.World;

namespace Ostrel.Server.Gear;

/// <summary>Makes accessories and rolls their values.</summary>
public sealed class Workshop(GameWorld world)
{
    public AccessoryTables Tables { get; } =
        world.Tables.Load(rows => new AccessoryTables(world.Tables.Catalogue, rows, world.Tables.Options["accessory_config"]));

    public PlayerAccessory Make(Player player, Accessory kind)
    {
        var made = new PlayerAccessory
        {
            Id = player.NewId(),
            PiAccessoryId = kind.Id,
            CreatedAt = world.Clock.UnixNow,
            Attributes = kind.AttributesFrom(world.Clock.Time),
        };
        // A kind without a roll entry gets no values.
        if (!Tables.Rolls.TryGetValue(kind.Id, out UpgradeableAccessoryProperty? roll))
            return made;
        RollMajor(made, roll);
        // Works on a copy, since drawn pools are removed and the tables are shared. No pool is
        // drawn twice, so a count of 3 with two pools gives two properties.
        var pools = roll.MinorPool.ToList();
        for (
            long left = roll.MinorCounts.Count == 0 ? 0 : world.Random.Pick(roll.MinorCounts, count => count.Weight).Value;
            left > 0 && pools.Count > 0;
            left--
        )
        {
            (long Value, double Weight) pool = world.Random.Pick(pools, entry => entry.Weight);
            pools.Remove(pool);
            made.Values.Add(Roll(pool.Value, isMajor: false));
        }
        return made;
    }

    /// <summary>Draws the main property anew and leaves the others.</summary>
    public void RollMajor(PlayerAccessory accessory, UpgradeableAccessoryProperty roll)
    {
        if (roll.MajorPool.Count == 0)
            return;
        accessory.MajorPoolId = (int)world.Random.Pick(roll.MajorPool, pool => pool.Weight).Value;
        accessory.Values.RemoveAll(value => value.IsMain);
        accessory.Values.Insert(0, Roll(accessory.MajorPoolId, isMajor: true));
    }

    public void RaiseLevel(PlayerAccessory accessory)
    {
        // Raised first, because growth is looked up for the level just reached.
        accessory.Level++;
        foreach (PropertyValue value in accessory.Values)
            if (Tables.GrowthAt(accessory, value, accessory.Level) is { } ranges)
                value.Value += Draw(ranges);
    }

    private PropertyValue Roll(long poolId, bool isMajor)
    {
        AccessoryPropertyPool pool = Tables.Pools[poolId];
        return new PropertyValue
        {
            PropertyId = pool.PropertyId,
            PropertyType = isMajor ? PropertyValue.Main : 0,
            Value = Draw(pool.CreateWeights),
        };
    }

    /// <summary>
    /// Picks a range by weight, then a point within it: from 10 to 20, a draw of 0.25 gives 12.5.
    /// </summary>
    private double Draw(List<PropertyValueWeight> ranges)
    {
        PropertyValueWeight range = world.Random.Pick(ranges, range => range.Weight);
        return range.MinValue + (world.Random.NextDouble() * (range.MaxValue - range.MinValue));
    }
}
