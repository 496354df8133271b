using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>What ramming does.</summary>
public sealed class CollisionConfig
{
    private static readonly string[] s_shipTypes = ["submarine", "destroyer", "cruiser", "battleship"];

    internal CollisionConfig(JsonObject json)
    {
        JsonArray coefficient = json.Array("coefficient");
        if (coefficient.Count < 3)
            throw new FormatException($"{coefficient.GetPath()} needs three numbers");
        CollisionFactor = coefficient[0].Number();
        CoefficientTime = (long)coefficient[1].Number() * 1000;
        GenDeffBuffParam = coefficient[2].Number();
        ShipCoefficients = s_shipTypes.ToDictionary(type => type, type => json.Required(type));
        if (json["carrier"] is { } carrier)
            ShipCoefficients["carrier"] = carrier.Number();
        HitDeffBuffs = DebuffConfig.ParseAll(json, BattleAttackType.collision);
    }

    public double CollisionFactor { get; }

    /// <summary>How long two ships count as touching after a ramming, in milliseconds.</summary>
    public long CoefficientTime { get; }

    /// <summary>The percentage of its durability that a ship must lose at once for debuffs to follow.</summary>
    public double GenDeffBuffParam { get; }

    /// <summary>By the type of the ramming ship.</summary>
    public Dictionary<string, double> ShipCoefficients { get; }

    public DebuffConfig[] HitDeffBuffs { get; }
}
