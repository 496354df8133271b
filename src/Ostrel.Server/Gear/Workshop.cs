using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.World;

namespace Ostrel.Server.Gear;

/// <summary>Makes accessories and rolls their values.</summary>
public sealed class Workshop(GameWorld world)
{
    private const int Major = 1;

    public AccessoryTables Tables { get; } = new(world.Tables);

    public PlayerAccessory Make(Player player, Accessory kind)
    {
        var made = new PlayerAccessory
        {
            Id = player.NewId(),
            PiAccessoryId = kind.Id,
            CreatedAt = world.Clock.UnixNow,
            Attributes = kind.AttributesText,
        };
        if (!Tables.Rolls.TryGetValue(kind.Id, out AccessoryRoll? roll))
            return made;
        RollMajor(made, roll);
        var pools = roll.MinorPools.ToList();
        for (
            long left = roll.MinorCounts.Count == 0 ? 0 : world.Random.Pick(roll.MinorCounts, count => count.Weight).Value;
            left > 0 && pools.Count > 0;
            left--
        )
        {
            var pool = world.Random.Pick(pools, entry => entry.Weight);
            pools.Remove(pool);
            made.Values.Add(Roll(pool.Value, isMajor: false));
        }
        return made;
    }

    /// <summary>Draws the main property anew and leaves the others.</summary>
    public void RollMajor(PlayerAccessory accessory, AccessoryRoll roll)
    {
        if (roll.MajorPools.Count == 0)
            return;
        accessory.MajorPoolId = (int)world.Random.Pick(roll.MajorPools, pool => pool.Weight).Value;
        accessory.Values.RemoveAll(value => value.PropertyType == Major);
        accessory.Values.Insert(0, Roll(accessory.MajorPoolId, isMajor: true));
    }

    /// <summary>One level up: every so many levels the main property gains, every so many the others.</summary>
    public void RaiseLevel(PlayerAccessory accessory, AccessoryRoll roll)
    {
        accessory.Level++;
        foreach (PropertyValue value in accessory.Values)
        {
            long every = value.PropertyType == Major ? roll.MajorEvery : roll.MinorEvery;
            if (
                every <= 0
                || accessory.Level % every != 0
                || PoolOf(accessory, roll, value) is not { CanImprove: true, Improved.Count: > 0 } pool
            )
            {
                continue;
            }
            value.Value += Draw(pool.Improved);
        }
    }

    private PropertyPool? PoolOf(PlayerAccessory accessory, AccessoryRoll roll, PropertyValue value) =>
        value.PropertyType == Major
            ? Tables.Pools.GetValueOrDefault(accessory.MajorPoolId)
            : roll.MinorPools.Select(pool => Tables.Pools[pool.Value]).FirstOrDefault(pool => pool.Property == value.PropertyId);

    private PropertyValue Roll(long poolId, bool isMajor)
    {
        PropertyPool pool = Tables.Pools[poolId];
        return new PropertyValue
        {
            PropertyId = pool.Property,
            PropertyType = isMajor ? Major : 0,
            Value = Draw(pool.Made),
        };
    }

    private double Draw(List<ValueRange> ranges)
    {
        ValueRange range = world.Random.Pick(ranges, range => range.Weight);
        return range.Least + (world.Random.NextDouble() * (range.Greatest - range.Least));
    }
}
