using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;
using AttributeView = Orvanta.Common.proto.Attributes;

namespace Ostrel.Rules.Catalogue;

/// <summary>One kind of thing that a player can own, earn or pay with: a currency, a component, a ship, a skin, a box.</summary>
public class Item
{
    public Item() { }

    [SetsRequiredMembers]
    internal Item(IRow row, SubFamily subFamily, Qualitie? quality)
    {
        Id = row.GetInt("id");
        SubFamilie = subFamily;
        NameKey = row.Text("NameKey");
        Order = row.GetInt("Order");
        KeyName = row.Text("KeyName");
        Name = row.Text("Name");
        QualityId = row.GetInt("QualityId");
        Qualitie = quality;
        Icon = row.Text("Icon");
        Detail = row.Text("Detail");
        extend = row.GetInt("extend");
        effect = row.Text("effect");
        prefab = row.Text("prefab");
        origin = row.Text("origin");
        buyLimit = row.GetInt("buyLimit");
        link = row.Text("link");
        resource = row.Text("resource");
        hideItem = row.GetInt("hideItem");
        AttributesText = row.Text("attributes");
        ExtendName = row.Text("extend_name");
        CanModify = row.GetInt("can_modify") == 1;
    }

    public long Id { get; init; }

    public long Order { get; init; }

    public long SubFaimilyId => SubFamilie.Id;

    public required SubFamily SubFamilie { get; init; }

    /// <summary>Key of the name's text, as is <see cref="NameKey"/>.</summary>
    public string Name { get; init; } = "";

    public string NameKey { get; init; } = "";

    /// <summary>The unique word by which code and tables name the item.</summary>
    public string KeyName { get; init; } = "";

    /// <summary>Key of the description's text.</summary>
    public string Detail { get; init; } = "";

    public string Icon { get; init; } = "";

    public long QualityId { get; init; }

    /// <summary>Null when the item has no quality.</summary>
    public Qualitie? Qualitie { get; init; }

    /// <summary>What one of the item grants, for experience items.</summary>
    public long value { get; private set; }

    /// <summary>A number whose meaning depends on the sub-family: a skin's material, a sailor item's sailor.</summary>
    public long extend { get; init; }

    /// <summary>JSON whose meaning depends on the sub-family, too.</summary>
    public string effect { get; init; } = "";

    /// <summary>Name of the model of what has one of its own, such as a plane.</summary>
    public string prefab { get; init; } = "";

    /// <summary>JSON list of the places where the item can be had.</summary>
    public string origin { get; init; } = "";

    public long buyLimit { get; init; }

    public long hideItem { get; init; }

    public long SellPrice { get; init; } = 2;

    public string link { get; init; } = "";

    /// <summary>Name of a skin's texture.</summary>
    public string resource { get; init; } = "";

    public string ExtendName { get; init; } = "";

    public bool CanModify { get; init; }

    /// <summary>The attributes as JSON text.</summary>
    internal string AttributesText { get; init; } = "{}";

    public JsonObject Attributes => field ??= AttributesText.Length == 0 ? [] : Json.Parse(AttributesText) as JsonObject ?? [];

    /// <summary>The components to research before this one, of all ships that can carry it.</summary>
    public List<ComponentUnlockInfo> UnlockInfos { get; } = [];

    public Dictionary<string, long> ItemOptionProperties { get; } = [];

    /// <summary>What it costs to research or make the item. An item without prices cannot be made.</summary>
    public List<Price> SyntheticPrices { get; } = [];

    /// <summary>Ids of the items that this one pays for.</summary>
    public List<long> ExchangeTargetList { get; } = [];

    /// <summary>What giving the item back yields: amounts by item id.</summary>
    public Dictionary<long, long> RecoveryDictionary { get; } = [];

    public Dictionary<long, ComponentProperty> ComponentPropertiesById { get; } = [];

    public IReadOnlyDictionary<string, ComponentProperty> ComponentProperties =>
        field ??= ComponentPropertiesById.Values.ToDictionary(property => property.KeyName);

    /// <summary>Prototype ids of the ships that can carry the component.</summary>
    public List<long> EquipTargetShips { get; } = [];

    public bool IsComponent => SubFamilie.ParentFamily.KeyName == "component";

    public bool IsShip => SubFamilie.ParentFamily.KeyName == "ship";

    /// <summary>A pack or a crate.</summary>
    public bool IsPackage => SubFaimilyId == 40;

    /// <summary>A consumable that ships carry into battle.</summary>
    public bool IsSupply => SubFamilie.ParentFamily.KeyName == "battle_consumable";

    public bool IsAccessories => SubFamilie.ParentFamily.KeyName == "accessory";

    public bool IsSailor => SubFamilie is { KeyName: "sailor", ParentFamily.KeyName: "sailor_package" };

    public bool ConsumableDecoration => SubFamilie.KeyName == "consumable_decoration";

    public bool IsCommonPart => Id == FixedItemIds.CommonPart;

    public bool SeasonPassExclusive => View.SeasonPassExclusive;

    public long SeasonPassId => View.SeasonPassId;

    public int SeasonPassNumber => View.SeasonPassNumber;

    public DateTime LeaseExpirationTime => View.LeaseExpirationTime;

    /// <summary>The box can only be opened until a certain time.</summary>
    public bool IsTimeLimitSupplyBox =>
        Attributes["open_deadline"] is JsonValue value && value.TryGetValue<string>(out string? text) && DateTime.TryParse(text, out _);

    private AttributeView View => new(AttributesText);

    /// <summary>The attributes of a record that is made now: what is only lent is lent from now on.</summary>
    public string AttributesFrom(TimeProvider time) => Rental.Begin(AttributesText, time);

    /// <summary>How a profit card starts: 0 for what is no such card, 1 by itself, 2 when the player uses it.</summary>
    public int GetProfitCardType()
    {
        if (effect.Length == 0 || (Json.Parse(effect) as JsonObject)?["activate_type"] is not { } type)
            return 0;
        return type.ToString() == "Auto" ? 1 : 2;
    }

    public double GetComponentPropertyValue(string keyName) => ComponentProperties.GetValueOrDefault(keyName)?.Value ?? 0;

    public double GetComponentPropertyValue(long id) => ComponentPropertiesById.GetValueOrDefault(id)?.Value ?? 0;

    /// <summary>The components to research on a ship before this one.</summary>
    public IEnumerable<Item> PreComponentItems(long shipProtoId) =>
        UnlockInfos.Where(info => info.ShipProtoId == shipProtoId).Select(info => info.UnlockByItem);

    /// <exception cref="ArgumentException">The item has the option already.</exception>
    internal void AddOption(string key, long amount)
    {
        ItemOptionProperties.Add(key, amount);
        if (key == nameof(value))
            value = amount;
    }

    internal void AddExchangTarget(long itemId)
    {
        if (!ExchangeTargetList.Contains(itemId))
            ExchangeTargetList.Add(itemId);
    }
}
