using System.Diagnostics.CodeAnalysis;

namespace Ostrel.Rules.Catalogue;

/// <summary>A kind of accessory: fitted into one of a ship's slots it changes the ship's properties.</summary>
public sealed class Accessory : Item
{
    [SetsRequiredMembers]
    internal Accessory(IRow row, SubFamily subFamily, Qualitie? quality)
        : base(row, subFamily, quality) { }

    /// <summary>The blueprint needed to make the accessory; -1 when it needs none.</summary>
    public long BlueprintItemProtoId { get; init; } = -1;

    public double Probability { get; init; } = 1;

    /// <summary>What every accessory of the kind changes.</summary>
    public List<AccessoryProperty> Properties { get; } = [];

    /// <summary>The ships that the accessory fits.</summary>
    public List<AccessoryEquipInfo> EquipInfos { get; } = [];

    public IReadOnlyList<ShipPropertyModifier> Modifiers => field ??= [.. Properties.Select(property => property.Modifier)];

    public AccessoryType Slot => Enum.Parse<AccessoryType>(SubFamilie.KeyName);

    public IReadOnlyList<long> LimitShipTypeList => field ??= [.. EquipInfos.Select(info => info.ShipSubFamilyId).Distinct()];

    public IReadOnlyList<long> LimitShipNationList => field ??= [.. EquipInfos.Select(info => info.ShipFamilyNationId).Distinct()];

    /// <summary>The ship's class and her nation must each be listed, though not in the same row, and she must have the slot.</summary>
    public bool Fits(ShipProto ship) =>
        ship.HasSlot(Slot) && LimitShipTypeList.Contains(ship.ShipTypeFamily.Id) && LimitShipNationList.Contains(ship.NationId);
}

/// <summary>A ship's accessory slots by their index, each named as the sub-family of the accessories that go into it.</summary>
public enum AccessoryType
{
    accessories_power = 0,
    accessories_detect = 1,
    accessories_weapon = 2,
    accessories_armor = 3,
}

/// <param name="ValueType">0 for a share of the ship's own value, anything else for an amount.</param>
public sealed record AccessoryProperty(long Id, long AccessoryProtoId, ShipProperty Property, double Value, int ValueType)
{
    public long PropertyId => Property.Id;

    public string KeyName => Property.KeyName;

    public ShipPropertyModifier Modifier => ModifierOf(PropertyId, ValueType, Value);

    /// <summary>The change by a rolled value of a player's accessory.</summary>
    public static ShipPropertyModifier ModifierOf(PropertyValue rolled) => ModifierOf(rolled.PropertyId, rolled.ValueType, rolled.Value);

    internal static AccessoryProperty Read(IRow row, ShipProperty property) =>
        new(row.GetInt("Id"), row.GetInt("AccessoryProtoId"), property, row.GetDouble("Value"), (int)row.GetInt("ValueType"));

    private static ShipPropertyModifier ModifierOf(long propertyId, int valueType, double value) =>
        new()
        {
            Type = valueType == 0 ? ShipPropertyModifier.Ratio : ShipPropertyModifier.Numerical,
            ShipPropertyId = propertyId,
            Value = value,
        };
}

/// <summary>A class and a nation of ships that an accessory fits.</summary>
public sealed record AccessoryEquipInfo(long Id, long AccessoryId, long ShipSubFamilyId, long ShipLevel, long ShipFamilyNationId)
{
    internal static AccessoryEquipInfo Read(IRow row) =>
        new(
            row.GetInt("Id"),
            row.GetInt("AccessoryId"),
            row.GetInt("ShipSubFamilyId"),
            row.GetInt("ShipLevel"),
            row.GetInt("ShipFamilyNationId")
        );
}
