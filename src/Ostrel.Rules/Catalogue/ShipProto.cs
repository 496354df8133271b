using System.Text.Json;
using System.Text.Json.Nodes;
using AttributeView = Orvanta.Common.proto.Attributes;

namespace Ostrel.Rules.Catalogue;

/// <summary>A ship type: what it is and costs, what is researched before it, and the components it can carry.</summary>
public sealed partial class ShipProto
{
    private readonly ItemCatalogue _catalogue;

    internal ShipProto(ItemCatalogue catalogue, Item item, IRow row)
    {
        _catalogue = catalogue;
        Item = item;
        ShipTypeFamily = item.SubFamilie;
        GainRate = row.GetInt("gainrate") + 1000;
        Stars = row.GetInt("stars");
        NationId = row.GetInt("shipNationId");
        FamilyNationId = row.GetInt("familyNationId");
        Status = row.Text("Status");
        CanShow = row.Text("CanShow") == "yes";
        AccessoryLimit = row.GetInt("AccessoryLimit");
        GoldGainRate = row.GetInt("goldGainRate") + 1000;
        SailorExpGainRate = row.GetInt("sailorExpGainRate");
        SailorProfGainRate = row.GetInt("sailorProfGainRate");
        MaxRoomLevel = row.GetInt("maxRoomLevel");
        MinRoomLevel = row.GetInt("minRoomLevel");
        RepairRate = row.GetInt("repairRate");
        AttributesText = row.Text("attributes");
        MinorType = row.GetInt("minor_type");
        Features = row.GetString("i18n_features");
        Abstract = row.GetString("i18n_abstract");
        PriceBundleId = row.GetInt("priceBundleId");
        BuyPrice = catalogue.Bundles.GetValueOrDefault(PriceBundleId)?.Prices.FirstOrDefault();
        Origin = ParseOrigin(item.origin);
        SailorStaions = ParseStations(row.Text("stations"));
    }

    /// <summary>The item that stands for the ship in prices and rewards. It has the same id.</summary>
    public Item Item { get; }

    public long ShipProtoId => Item.Id;

    public string KeyName => Item.KeyName;

    /// <summary>Key of the name's text.</summary>
    public string NameKey => Item.NameKey;

    /// <summary>Key of the description's text.</summary>
    public string DetailKey => Item.Detail;

    public SubFamily ShipTypeFamily { get; }

    /// <summary>"destroyer", "cruiser", "submarine", "battleship" or "carrier".</summary>
    public string ShipType => ShipTypeFamily.KeyName;

    /// <summary>The ship's grade, from 1.</summary>
    public long Stars { get; }

    /// <summary>Experience that the ship earns in battle, in thousandths.</summary>
    public long GainRate { get; }

    public long GoldGainRate { get; }

    public long SailorExpGainRate { get; }

    public long SailorProfGainRate { get; }

    public long MaxRoomLevel { get; }

    public long MinRoomLevel { get; }

    public long RepairRate { get; }

    /// <summary>Key of the text about the ship's strengths.</summary>
    public string? Features { get; }

    /// <summary>Key of the text about the ship's role.</summary>
    public string? Abstract { get; }

    public bool CanShow { get; }

    public long AccessoryLimit { get; }

    public bool HasSlot(AccessoryType slot) => (int)slot < AccessoryLimit;

    public long NationId { get; }

    /// <summary>The nation in whose research line the ship stands.</summary>
    public long FamilyNationId { get; }

    public string Status { get; }

    public long MinorType { get; }

    public ShipNation ShipNation => _catalogue.NationOf(NationId);

    public ShipNation FaimilyNation => _catalogue.NationOf(FamilyNationId);

    public bool IsEnabled => Status is "enabled" or "unpurchasabled";

    public bool NotPurchase => Status == "unpurchasabled";

    /// <summary>A premium ship, which earns more than others.</summary>
    public bool IsGold => GainRate > 1000;

    public bool IsDestroyer => ShipType == "destroyer";

    public long PriceBundleId { get; }

    /// <summary>Null for a ship that is not for sale.</summary>
    public Price? BuyPrice { get; }

    public long PriceValue => BuyPrice?.PriceValue ?? 0;

    public bool CanBuyByDiamond => BuyPrice?.PriceCurrency is "diamond" or "point" or "crystal";

    public bool CanBuyByCrystal => BuyPrice?.PriceCurrency == "crystal";

    /// <summary>Where the ship can be had: the key of a text, and a link.</summary>
    public IReadOnlyList<(string TextKey, string Link)> Origin { get; }

    /// <summary>The ship's crew stations.</summary>
    public IReadOnlyList<SailorStationId> SailorStaions { get; }

    /// <summary>The components to research on earlier ships before this one.</summary>
    public List<ShipUnlockInfo> UnlockInfos { get; } = [];

    public IEnumerable<ShipProto> PreShipProtos => UnlockInfos.Select(info => info.UnlockByShip);

    public JsonObject Attributes => field ??= AttributesText.Length == 0 ? [] : Json.Parse(AttributesText) as JsonObject ?? [];

    public bool SeasonPassExclusive => View.SeasonPassExclusive;

    public long SeasonPassId => View.SeasonPassId;

    public int SeasonPassNumber => View.SeasonPassNumber;

    public DateTime LeaseExpirationTime => View.LeaseExpirationTime;

    /// <summary>Battle experience that researching the ship costs.</summary>
    public long ResearchExperience => _catalogue.GetResearchExperience(Item);

    /// <summary>The model; a season's variant of a ship shares it with the ship.</summary>
    public string AssetPath => Util.GetSeasonShipKeyname(KeyName) is var name ? $"BH_Battership/{name}/prefab/{name}" : "";

    public string GradeSpriteName => (IsGold ? "GradeGold_" : "Grade_") + Stars;

    private string AttributesText { get; }

    private AttributeView View => new(AttributesText);

    /// <summary>The attributes of a record that is made now: what is only lent is lent from now on.</summary>
    public string AttributesFrom(TimeProvider time) => Rental.Begin(AttributesText, time);

    private static List<(string TextKey, string Link)> ParseOrigin(string text)
    {
        var places = new List<(string, string)>();
        if (text.Length == 0)
            return places;
        try
        {
            foreach (JsonObject place in (Json.Parse(text) as JsonArray ?? []).OfType<JsonObject>())
                places.Add(((string?)place["i18n-text"] ?? "", (string?)place["link"] ?? ""));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Default.InfoFormat("Exception occured bad origin json {0}", error.Message);
        }
        return places;
    }

    private static SailorStationId[] ParseStations(string text) =>
        text.Length == 0
            ? []
            : [.. (Json.Parse(text) as JsonArray ?? []).Select(station => (SailorStationId)(int)station!.GetValue<double>())];
}
