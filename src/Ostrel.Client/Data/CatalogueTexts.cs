using Keel;
using Ostrel.Rules.Catalogue;
using PropertyValue = Orvanta.Common.proto.PropertyValue;

namespace Ostrel.Client.Data;

/// <summary>Names and descriptions of the catalogue's records, in the player's language of the moment.</summary>
public static class CatalogueTexts
{
    [NameOf("text")]
    private static readonly IReadOnlyDictionary<string, string> s_series = new Dictionary<string, string>
    {
        ["US"] = "LocalizeString276",
        ["JP"] = "LocalizeString277",
        ["DE"] = "LocalizeString275",
        ["GB"] = "LocalizeString279",
        ["FR"] = "LocalizeString281",
        ["CN"] = "LocalizeString278",
        ["SU"] = "LocalizeString280",
        ["IT"] = "ItalyNation",
    };

    extension(SubFamily subFamily)
    {
        public string LocalName => Text(subFamily.I18NameKey);
    }

    extension(ShipNation nation)
    {
        public string Name => Text(nation.In18nName);

        /// <summary>What the nation's line of ships is called.</summary>
        public string SeriesName => s_series.TryGetValue(nation.KeyName, out string? key) ? Text(key) : "";
    }

    extension(ShipProperty property)
    {
        public string Name => Text(property.NameKey);
    }

    extension(ShipProto ship)
    {
        public string Name => Text(ship.NameKey);

        /// <summary>The highest grade of the ships that can be had.</summary>
        public static long MaxStars => GameTables.Catalogue.MaxStars;

        public string GetShipSeries() => ship.FaimilyNation.SeriesName;
    }

    extension(Item item)
    {
        /// <summary>The ships that can carry the component.</summary>
        public string ShipNames =>
            string.Join(
                Text("LocalizeString303"),
                item.EquipTargetShips.Select(ship => GameDataManager.ShareManager.GetShipNameByShipProtoId(ship))
            );

        public string GetComponentEquipInfo() => Localized.Text("ui_label_value", Text("itemEquipInfo"), item.ShipNames);

        /// <summary>What a player reads about the item.</summary>
        /// <param name="values">What an accessory rolled.</param>
        public string GetItemInfo(IReadOnlyList<PropertyValue>? values = null) =>
            (
                item is Accessory accessory ? accessory.GetAccessoryInfo(values)
                : item.IsComponent ? item.GetComponentEquipInfo()
                : item.SubFamilie.KeyName == "experience" ? $"{Text("ExpUp")}+{item.value}"
                : Text(item.Detail)
            ).Replace("\\n", "\n");
    }

    private static string Text([NameOf("text")] string key) => GameDataManager.ShareManager.GetLocalizedString(key);
}
