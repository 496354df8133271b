namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// The values that a ship's components give it, by component. Each follows from the ship's real measures, its class, its grade
/// and its traits; <c>refit</c> is 1 for the first version of a component and rises with each later one.
/// </summary>
public static class ShipValues
{
    private static readonly Dictionary<string, Func<Ship, double, Values>> s_components = new()
    {
        ["motor"] = HullValues.Motor,
        ["body"] = HullValues.Body,
        ["detect"] = HullValues.Detect,
        ["gun"] = GunValues.MainGuns,
        ["vice_gun"] = GunValues.SecondaryGuns,
        ["anti_gun"] = GunValues.AirDefence,
        ["torpedo"] = UnderwaterValues.Torpedoes,
        ["depth_charge"] = UnderwaterValues.DepthCharges,
        ["mine"] = UnderwaterValues.Mines,
        ["airplane_controller"] = PlaneValues.Deck,
        ["torpedo_airplane"] = PlaneValues.TorpedoPlanes,
        ["bomber_airplane"] = PlaneValues.Bombers,
        ["fighter_airplane"] = PlaneValues.Fighters,
    };

    public static Values Of(string component, Ship ship, double refit) => s_components[component](ship, refit);
}

/// <summary>Values by the key of their ship property.</summary>
public sealed class Values : Dictionary<string, double>;
