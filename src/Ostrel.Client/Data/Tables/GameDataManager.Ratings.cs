using Orvanta.Common.proto;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Data;

/// <remarks>The ratings by which players compare ships.</remarks>
public sealed partial class GameDataManager
{
    private const string AllPlanes = "sum_airplane";

    /// <summary>The largest value that any ship reaches, of each property by its key name.</summary>
    public IReadOnlyDictionary<string, double> AllShipMaxValue =>
        field ??= GameTables.Catalogue.PropertiesByKey.ToDictionary(property => property.Key, property => (double)property.Value.MaxValue);

    private ShipRatings Ratings => field ??= new ShipRatings(GameTables.Catalogue);

    public IReadOnlyList<string> GetPropertyKeyNames(SynthesizedAttributeName attribute) => Ratings.PropertiesOf(attribute);

    public double GetPropertyCapacityValue(double value, string propertyKeyName) => Ratings.Weigh(value, propertyKeyName);

    public double GetShipCapacity(SynthesizedAttributeName attribute, IReadOnlyDictionary<string, double> properties) =>
        Ratings.Rate(attribute, properties);

    public double GetShipCapacity(SynthesizedAttributeName attribute, ShipProperties properties) =>
        Ratings.Rate(attribute, properties.ToDictionary());

    public double GetShipCapacity(PlayerShip ship, SynthesizedAttributeName attribute) =>
        GetShipCapacity(attribute, UserData.GetPlayerShipProperties(ship));

    /// <summary>The ship's mark over all attributes.</summary>
    public double GetShipCapacity(ShipProperties properties) => Ratings.RateAll(properties.ToDictionary());

    public double GetShipCapacity(PlayerShip ship) => GetShipCapacity(UserData.GetPlayerShipProperties(ship));

    /// <param name="specialName">"sum_airplane"; any other name has no mark.</param>
    public double GetShipCapacity(string specialName, ShipProperties properties) => Planes(specialName, properties.ToDictionary());

    /// <summary>The best that a ship type can reach.</summary>
    public double GetShipMaxCapacity(SynthesizedAttributeName attribute, long shipProtoId) =>
        Ratings.Rate(attribute, AllShipProtosDic[shipProtoId].MaxValues);

    public double GetShipMaxCapacity(string specialName, long shipProtoId) => Planes(specialName, AllShipProtosDic[shipProtoId].MaxValues);

    /// <summary>The best that any ship can reach.</summary>
    public double GetAllShipMaxCapacity(SynthesizedAttributeName attribute) => Ratings.Rate(attribute, AllShipMaxValue);

    public double GetAllShipMaxCapacity(string specialName) => Planes(specialName, AllShipMaxValue);

    private double Planes(string specialName, IReadOnlyDictionary<string, double> properties) =>
        specialName == AllPlanes ? Ratings.RatePlanes(properties) : 0;
}
