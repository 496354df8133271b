using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using ShipProperty = Orvanta.Common.proto.ShipProperty;

namespace Ostrel.Client.Data;

/// <remarks>Works out what ships can do.</remarks>
public sealed partial class UserData
{
    private const long GunShellSpeed = 11;
    private const long GunRange = 48;

    private static readonly ProgramValue<double> s_theoreticalRange = new();
    private static readonly ProgramValue<Func<double, double?>?> s_gunReachOnDisplay = new();

    /// <summary>The range that the guns of the ship worked out last would have, were it not for their mounts.</summary>
    public static double TheoreticalRange
    {
        get => s_theoreticalRange.Value;
        private set => s_theoreticalRange.Value = value;
    }

    /// <summary>
    /// How far, in kilometres, the main guns of the ship model on display reach with a shell speed in metres per second; null
    /// when none is on display. No ship's range is shown as more than this.
    /// </summary>
    public static Func<double, double?>? GunReachOnDisplay
    {
        get => s_gunReachOnDisplay.Value;
        set => s_gunReachOnDisplay.Value = value;
    }

    private static ShipCalculator Calculator =>
        new(GameTables.Catalogue, GameTables.Rules.Sailors, Instance._deviceTime, Instance.PlayerSailors.GetValueOrDefault);

    /// <summary>What the ship's components give, by property.</summary>
    /// <param name="overridComponentIds">Components taken in place of those that the ship has there.</param>
    public static IReadOnlyDictionary<long, double> GetShipBasePropertyDict(
        ShipProto shipProto,
        PlayerShip? playerShip,
        IReadOnlyList<Item>? overridComponentIds = null
    ) => Calculator.BaseOf(shipProto, playerShip, overridComponentIds);

    /// <summary>As <see cref="GetShipBasePropertyDict"/>, by the properties' key names.</summary>
    public static IReadOnlyDictionary<string, double> GetShipBasePropertyNameDict(
        ShipProto shipProto,
        PlayerShip? playerShip,
        IReadOnlyList<Item>? overridComponentIds = null
    ) => Calculator.BaseByNameOf(shipProto, playerShip, overridComponentIds);

    public static ShipProperties GetPlayerBaseShipProperties(ShipProto shipproto, PlayerShip? playerShip) =>
        Calculator.BaseOf(shipproto, playerShip).ToMessage();

    /// <summary>The ship's properties with its skin and accessories, by id.</summary>
    public static Dictionary<long, ShipProperty> GetPlayerShipPropertiesDict(
        PlayerShip playerShip,
        ShipProperties? overridShipProperties = null,
        long overrideDecorationId = 0,
        bool addSailorPropertis = false
    ) => Calculate(playerShip, addSailorPropertis, overridShipProperties, overrideDecorationId).ToDictionary();

    /// <summary>The ship's properties as it enters a battle, where its crew adds what it can.</summary>
    public static ShipProperties GetPlayerShipProperties(
        PlayerShip playerShip,
        ShipProperties? overridShipProperties = null,
        long overrideDecorationId = 0
    ) => Calculate(playerShip, withCrew: false, overridShipProperties, overrideDecorationId).ToMessage();

    /// <summary>The ship's properties with its crew, for showing.</summary>
    public static ShipProperties GetShipPropToDisplayShipInfo(PlayerShip playerShip) => Calculate(playerShip, withCrew: true).ToMessage();

    /// <summary>Adds what the ship's crew changes.</summary>
    public static void MergePlayerShipSailorModifer(PlayerShip playership, PropertyChanges changes) =>
        Calculator.AddCrew(playership, GameTables.Catalogue.ShipsById[playership.PiShipId], changes);

    private static ShipValues Calculate(PlayerShip ship, bool withCrew, ShipProperties? overrides = null, long skin = 0)
    {
        ShipValues ready = Calculator.Calculate(ship, withCrew, overrides, skin);
        if (!ready.Values.TryGetValue(GunRange, out double range))
            return ready;
        TheoreticalRange = range;
        if (ready.Values.TryGetValue(GunShellSpeed, out double speed) && GunReachOnDisplay?.Invoke(speed) is { } reach && range > reach)
            ready.Values[GunRange] = reach;
        return ready;
    }
}
