using System.Runtime.InteropServices;

namespace Ostrel.Rules.Catalogue;

/// <summary>Amounts by ship property, in the order in which the properties first came.</summary>
public sealed class PropertySums : Dictionary<long, double>
{
    public PropertySums(int capacity = 0)
        : base(capacity) { }

    public PropertySums(PropertySums other)
        : base(other) { }

    /// <summary>Adds all that a component gives.</summary>
    public void Add(Item component)
    {
        foreach (ComponentProperty property in component.ComponentPropertiesById.Values)
            Increase(property.ShipPropertyId, property.Value);
    }

    public ShipProperties ToMessage()
    {
        var message = new ShipProperties();
        foreach ((long id, double value) in this)
            message.Items.Add(new Orvanta.Common.proto.ShipProperty { Id = id, Value = value });
        return message;
    }

    public void Increase(long propertyId, double value) => CollectionsMarshal.GetValueRefOrAddDefault(this, propertyId, out _) += value;
}
