using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>What a weapon does to each part of a ship.</summary>
public sealed class WaeponHitConfig
{
    private readonly BodyHitConfig?[] _bodies;

    public WaeponHitConfig(JsonObject json, BattleAttackType weapon) =>
        _bodies = [.. Enum.GetValues<BattleShipBodyType>().Select(body => BodyHitConfig.Parse(json, body, weapon))];

    public BodyHitConfig? GetBodyHitConfig(BattleShipBodyType body) => (uint)body < (uint)_bodies.Length ? _bodies[(int)body] : null;
}

/// <summary>What a weapon does to one part of a ship.</summary>
public sealed class BodyHitConfig
{
    public required BattleShipBodyType Body { get; init; }

    public required double MinDamageCoefficient { get; init; }

    public required double MaxDamageCoefficient { get; init; }

    /// <summary>The ship property that holds the armour of the part; 0 for none.</summary>
    public required long ArmorPropertyId { get; init; }

    public required DebuffConfig[] HitDeffBuffs { get; init; }

    internal static BodyHitConfig? Parse(JsonObject weaponRules, BattleShipBodyType body, BattleAttackType weapon)
    {
        JsonObject json = weaponRules.Object(body.ToString());
        if (json["bodyCoeff"] is not JsonArray { Count: 2 } share)
        {
            Log.Default.ErrorFormat("parse body {0} coeff error", body);
            return null;
        }
        return new BodyHitConfig
        {
            Body = body,
            ArmorPropertyId = (long)json.NumberOr("armorPropertyId"),
            MinDamageCoefficient = share[0].Number(),
            MaxDamageCoefficient = share[1].Number(),
            HitDeffBuffs = DebuffConfig.ParseAll(json, weapon),
        };
    }
}
