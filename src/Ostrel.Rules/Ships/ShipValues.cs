/*
 * Pairs a ship's component sums with its final values and turns them into protocol properties,
 * either as a message or as a dictionary by id. Both forms walk Values and build each entry
 * through Property, so an id that stands only in Base is left out.
 */
using Ostrel.Rules.Catalogue;
using ShipProperty = Orvanta.Common.proto.ShipProperty;

namespace Ostrel.Rules.Ships;

/// <summary>The properties of one ship: what its components give, and what is left after everything that changes it.</summary>
public sealed record ShipValues(PropertySums Base, PropertySums Values)
{
    public ShipProperties ToMessage()
    {
        var message = new ShipProperties();
        message.Items.EnsureCapacity(Values.Count);
        foreach ((long id, double value) in Values)
            message.Items.Add(Property(id, value));
        return message;
    }

    public Dictionary<long, ShipProperty> ToDictionary()
    {
        var properties = new Dictionary<long, ShipProperty>(Values.Count);
        foreach ((long id, double value) in Values)
            properties.Add(id, Property(id, value));
        return properties;
    }

    /// <summary>
    /// Base supplies only the initial value; an id that it lacks, such as one added by a later
    /// change, gets 0 there and keeps its final value.
    /// </summary>
    private ShipProperty Property(long id, double value) =>
        new()
        {
            Id = id,
            Value = value,
            InitialValue = Base.GetValueOrDefault(id),
        };
}
