using Ostrel.Rules.Ships;
using static Ostrel.Rules.Ships.SynthesizedAttributeName;

namespace Ostrel.Client.Ships;

/// <summary>What screens tell of each class of ship.</summary>
public static class ShipPropertyShowConfig
{
    private static readonly SynthesizedAttributeName[] s_destroyer =
        [body, gun, torpedo, depth_charge, weapon, anti_gun, detect, motor, general],
        s_submarine = [body, torpedo, mine, weapon, anti_gun, detect, motor, general],
        s_gunShip = [body, gun, vice_gun, torpedo, weapon, anti_gun, detect, motor, depth_charge, general],
        s_carrier =

        [
            body,
            vice_gun,
            weapon,
            airplane_controller,
            fighter_airplane,
            bomber_airplane,
            torpedo_airplane,
            anti_gun,
            detect,
            motor,
            general,
        ];

    /// <summary>What a class is rated by, in the order of the bars.</summary>
    public static IReadOnlyList<SynthesizedAttributeName> GetShipSynthesizedAttributeNames(string type) =>
        type switch
        {
            "destroyer" => s_destroyer,
            "submarine" => s_submarine,
            "carrier" => s_carrier,
            _ => s_gunShip,
        };
}
