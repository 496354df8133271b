using System.Globalization;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <summary>What players read about accessories, in their language.</summary>
public static class AccessoryTexts
{
    extension(Accessory accessory)
    {
        /// <summary>One line for each property that the accessory changes.</summary>
        /// <param name="values">What it rolled; without any, what all of its kind have.</param>
        public string GetAccessoryInfo(IReadOnlyList<PropertyValue>? values = null)
        {
            var known = ItemManager.ShipPropertyDictionary;
            var properties = values is { Count: > 0 }
                ? values
                    .Where(value => known.ContainsKey(value.PropertyId))
                    .Select(value => (Property: known[value.PropertyId], value.Value))
                : accessory.Properties.Select(property => (property.Property, property.Value));
            return string.Join(
                '\n',
                properties
                    .OrderBy(one => one.Property.Order)
                    .Select(one => Localized.Text("accessory_property", one.Property.Name, Percent(one.Value)))
            );
        }
    }

    private static string Percent(double value) => (value * 100).ToString("+0.##;-0.##;0", CultureInfo.InvariantCulture);
}
