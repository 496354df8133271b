using Ostrel.Rules.Ships;

namespace Ostrel.Client;

/// <remarks>Which picture stands for what.</remarks>
public static partial class GameUtil
{
    private static readonly string[] s_attributeIcons =
    [
        "armor",
        "max_velocitypng",
        "sonar_scan_range",
        "gun_damage",
        "gun_penetration",
        "torpedo_damage",
        "max_acceleration",
        "depth_explosion_radius",
        "gun_damage",
        "",
        "max_velocitypng",
        "airplane_controller",
        "gun_penetration",
        "fighter_airplane",
        "bomber_airplane",
        "torpedo_airplane",
    ];

    public static string GetSpriteNameByPropertyKeyname(string keyname) =>
        keyname switch
        {
            "fuel" => "FuelIcon",
            "gold" => "GoldIcon",
            "diamond" => "DiamondIcon",
            "experience" => "MeritIcon",
            _ => "",
        };

    /// <summary>The sign of what something costs; empty for an item that is no currency.</summary>
    public static string GetCostIconName(long itemId) =>
        itemId == ItemId.Gold ? "GoldIcon"
        : itemId == ItemId.Diamond ? "DiamondIcon"
        : itemId == ItemId.Point ? "PointIcon"
        : itemId == ItemId.Crystal ? "crystal"
        : itemId == ItemId.PrecisionParts ? "precision_parts"
        : "";

    /// <summary>As <see cref="GetCostIconName"/>; shops also take battle experience.</summary>
    public static string GetPriceSpriteNameById(long itemId) =>
        itemId == ItemId.BattleExperience ? "battleExperience" : GetCostIconName(itemId);

    public static string GetSailorTalentQuality(long quality) =>
        quality switch
        {
            1 => "b",
            2 => "a",
            3 => "s",
            4 => "ss",
            _ => "",
        };

    /// <summary>The icon of a mark by which ships are compared; empty where there is none.</summary>
    public static string GetSynthesizedAttributeIconName(SynthesizedAttributeName name) =>
        (int)name < s_attributeIcons.Length ? s_attributeIcons[(int)name] : "";
}
