namespace Ostrel.Rules.Catalogue;

/// <remarks>The ship's components and the values that they can give it.</remarks>
public sealed partial class ShipProto
{
    private readonly Dictionary<long, double> _bestValues = [];
    private readonly Dictionary<long, double> _worstValues = [];

    /// <summary>What the ship carries from the start, one component a place.</summary>
    public List<Item> DefualtEquipItemList { get; } = [];

    /// <summary>Every component that the ship can carry.</summary>
    public List<Item> CanEquipItemList { get; } = [];

    /// <summary>The best value of each property that components can give the ship, by key name.</summary>
    public IReadOnlyDictionary<string, double> MaxValues => field ??= ByKeyName(_bestValues);

    public IReadOnlyDictionary<string, double> MinValues => field ??= ByKeyName(_worstValues);

    /// <param name="isAdd">With the most that a skin adds.</param>
    public double GetShipMaxPropertyValue(string propertyKey, bool isAdd = false)
    {
        double value = MaxValues.GetValueOrDefault(propertyKey);
        if (!isAdd)
            return value;
        (float addition, string type) = GetMaxPropertyAddtion(propertyKey);
        return type switch
        {
            ShipPropertyModifier.Ratio => value + (value * addition),
            ShipPropertyModifier.Numerical => value + addition,
            _ => value,
        };
    }

    public double GetShipMinPropertyValue(string propertyKey) => MinValues.GetValueOrDefault(propertyKey);

    /// <summary>The most that a skin adds to a property, and whether it is a share or an amount.</summary>
    public (float Value, string Type) GetMaxPropertyAddtion(string propertyKey) =>
        _catalogue.MaxPropertyAdditions.TryGetValue(propertyKey, out Addition? addition) ? (addition.Value, addition.Type) : (0, "");

    /// <summary>The ship's properties with the components it carries from the start.</summary>
    public ShipProperties GetInitalProperties()
    {
        var values = new PropertySums();
        foreach (Item component in DefualtEquipItemList)
            values.Add(component);
        return values.ToMessage();
    }

    /// <summary>The component that the ship carries from the start in a place such as "gun"; 0 for none.</summary>
    public long GetInitialPiComponentId(string componentType) =>
        DefualtEquipItemList.FirstOrDefault(item => item.SubFamilie.KeyName == componentType)?.Id ?? 0;

    /// <summary>The components of a new ship: those it starts with, in use and researched.</summary>
    public PlayerShipComponents GetInitialComponents()
    {
        var components = new PlayerShipComponents();
        foreach (Item item in DefualtEquipItemList)
        {
            components.InuseComponents.Add(new PlayerShipComponent { ComponentType = item.SubFaimilyId, InuseComponentId = item.Id });
            components.ResearchedComponents.Add(
                new PlayerShipResearchedComponent { ComponentId = item.Id, Attributes = item.AttributesText }
            );
        }
        return components;
    }

    internal void AddComponent(Item item, bool isInitial)
    {
        if (isInitial)
            DefualtEquipItemList.Add(item);
        if (CanEquipItemList.Contains(item))
            return;
        CanEquipItemList.Add(item);
        if (item.ComponentPropertiesById.Count == 0)
            Log.Default.ErrorFormat("item.ComponentPropertiesById is null,ItemID: {0}", item.Id);
        foreach (ComponentProperty property in item.ComponentPropertiesById.Values)
            WidenRange(property);
    }

    /// <summary>The best starts from 0, so what is better when it is smaller has none; a 0 is never the worst.</summary>
    private void WidenRange(ComponentProperty property)
    {
        (long id, double value, int better) = (property.ShipPropertyId, property.Value, Math.Sign(property.Property.CapacityFactor));
        if (value * better > _bestValues.GetValueOrDefault(id) * better)
            _bestValues[id] = value;
        if (value != 0 && (!_worstValues.TryGetValue(id, out double worst) || value * better < worst * better))
            _worstValues[id] = value;
    }

    private Dictionary<string, double> ByKeyName(Dictionary<long, double> values) =>
        values.ToDictionary(value => _catalogue.Properties[value.Key].KeyName, value => value.Value);
}
