using System.Collections.Frozen;
using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>What the option "BattleCalculateConfigs" says about hits and rammings, and the fixed numbers beside it.</summary>
public sealed class BattleCalculateConfig
{
    private const string OptionName = "BattleCalculateConfigs";
    private const string Gun = "gun";
    private const string Torpedo = "torpedo";

    /// <summary>Kinds with rules of their own, and the kind whose rules serve where the option has none.</summary>
    private static readonly (BattleAttackType Weapon, string StandIn)[] s_weapons =
    [
        (BattleAttackType.ap_gun, Gun),
        (BattleAttackType.he_gun, Gun),
        (BattleAttackType.vice_gun, Gun),
        (BattleAttackType.depth_charge, Torpedo),
        (BattleAttackType.mine, Torpedo),
        (BattleAttackType.torpedo, Torpedo),
        (BattleAttackType.plane_torpedo, Torpedo),
        (BattleAttackType.plane_bomb, Torpedo),
    ];

    private readonly FrozenDictionary<BattleAttackType, WaeponHitConfig> _weapons;

    private BattleCalculateConfig(JsonObject json)
    {
        _weapons = s_weapons.ToFrozenDictionary(
            w => w.Weapon,
            w => new WaeponHitConfig(json[w.Weapon.ToString()] as JsonObject ?? json.Object(w.StandIn), w.Weapon)
        );
        AntiaircraftGunDeviation = json.NumberOr("antiaircraft_gun_deviation", 0.1);
        Collision = new CollisionConfig(json.Object("collision"));
    }

    /// <summary>What is left of the damage that ships of one side do to each other.</summary>
    public double TeammateDamageFactor => 0.1;

    public double AntiaircraftGunDeviation { get; }

    public CollisionConfig Collision { get; }

    /// <summary>How much less a worn ship of a type suffers from hits outside its belt.</summary>
    public FrozenDictionary<string, double> ShipDurabilityFactor { get; } =
        new Dictionary<string, double>
        {
            ["submarine"] = 0,
            ["destroyer"] = 0.2,
            ["cruiser"] = 0.5,
            ["battleship"] = 0.6,
            ["carrier"] = 0.4,
        }.ToFrozenDictionary();

    /// <exception cref="FormatException">Something is missing or cannot be read.</exception>
    public static BattleCalculateConfig Parse(string? text) => new(RuleJson.ParseObject(text, OptionName));

    /// <returns>Null for a kind or a part that has no rules.</returns>
    public BodyHitConfig? GetBodyHitConfig(BattleAttackType weapon, BattleShipBodyType body) =>
        _weapons.GetValueOrDefault(weapon)?.GetBodyHitConfig(body);
}
