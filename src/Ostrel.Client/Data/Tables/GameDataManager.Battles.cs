using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>Battles, their maps and what they begin with.</remarks>
public sealed partial class GameDataManager
{
    private const float SceneUnitsPerKilometre = 30;
    private const float UsualTorpedoProtection = 0.5f;

    private float? _torpedoProtectDistance;

    /// <summary>The kinds of buffs by the buff's id.</summary>
    public IReadOnlyDictionary<long, string> BuffTypesDic =>
        field ??= Rows("SelectBuffTypes").ToDictionary(row => row.GetInt("id"), row => row.GetString("type") ?? "");

    private Dictionary<string, Vector2> MapSizes =>
        field ??= Rows("SelectBattleFieldRange")
            .ToDictionary(row => row.GetString("keyname")!, row => new Vector2(row.GetInt("range_x"), row.GetInt("range_z")));

    /// <summary>The ship record with which a player's ship enters a battle.</summary>
    /// <param name="overrides">Properties that have these values, whatever the ship has.</param>
    public static BattlePlayerShip ConstructBattlePlayerShip(PlayerShip ship, ShipProperties? overrides = null)
    {
        ShipProperties properties = UserData.GetPlayerShipProperties(ship, overrides);
        return new BattlePlayerShip
        {
            PlayerShip = ship,
            ShipProperties = properties,
            Durability = (long)(properties.Items.Find(property => property.Id == ItemManager.ShipDurabilityId)?.Value ?? 0),
        };
    }

    public BattleMedal GetBattleMedal(BuffStatus debuff) => BattleMedals.For(debuff);

    public BattleMedal GetBattleMedal(BattleDamageEffect effect) => BattleMedals.For(effect);

    /// <summary>Where a ship begins: anywhere in a square around the location.</summary>
    public (Vector3 Position, Quaternion Rotation) GetPositonAndRotationByLocation(SpawnLocation location)
    {
        (long x, long z) = (location.LocationX, location.LocationZ);
        if (location.Radius > 0)
        {
            x += Offset(location.Radius);
            z += Offset(location.Radius);
        }
        (long y, long angle) = (location.LocationY, location.Angle);
        Log.Console.InfoFormat("spawn location (x={0},y={1},z={2},a={3},r={4})", x, y, z, angle, location.Radius);
        return (new Vector3(x, y, z), Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(angle)));

        static long Offset(long radius) => (long)((Util.Random.NextDouble() - 0.5) * radius * 2);
    }

    /// <summary>The names of a battle's mode and field.</summary>
    public (string Mode, string Field) GetBattleModeAndFiled(long battleId)
    {
        (string? mode, string? field) = First(
            statements["SelectBattleTypeAndFieldName"],
            battleId,
            row => (row.GetString("mode"), row.GetString("field")),
            (null, null)
        );
        return (GetLocalizedString(mode), GetLocalizedString(field));
    }

    /// <summary>The key name of a battle's mode, for example "ranking".</summary>
    public string GetBattleMode(long battleId) =>
        First(statements["SelectBattleModeKeyName"], battleId, row => row.GetString("mode"), null) ?? "";

    /// <summary>Seconds that a battle lasts.</summary>
    public long GetPVPBattleDurationByBattleId(long battleId) =>
        First(statements["SelectPVPBattleDuration"], battleId, row => row.GetInt("battle_time"), 0);

    public string GetMapName(string keyname) =>
        GetLocalizedString(First(statements["SelectMapName"], keyname, row => row.GetString("NameKey"), null));

    /// <summary>A map's size along x and z.</summary>
    public Vector2 GetBattleMapRange(string keyname)
    {
        if (MapSizes.TryGetValue(keyname, out Vector2 size))
            return size;
        Log.Console.ErrorFormat("Can't found map size, {0}", keyname);
        return Vector2.Zero;
    }

    public string GetBuffType(long buffId) => BuffTypesDic.GetValueOrDefault(buffId, "");

    /// <summary>How far torpedoes run before they can explode, in scene units.</summary>
    public float GetTorpedoProtectDistance() => _torpedoProtectDistance ??= ReadTorpedoProtection() * SceneUnitsPerKilometre;

    /// <summary>Battle counts, each with the share of rewards from there on.</summary>
    public IReadOnlyList<(int Count, double Ratio)> GetPvpBattleCountRatio()
    {
        JsonArray steps = Json.Parse(ClientConfig.GetValue("pvp_battle_count_ratio") ?? "[]") as JsonArray ?? [];
        return [.. steps.OfType<JsonArray>().Where(IsStep).Select(step => ((int)Json.RuleNumber(step[0]!), Json.RuleNumber(step[1]!)))];
    }

    public long GetPVPFuelCost() => First(statements["GetPVPFuelCost"], null, row => row.GetInt("value"), 0);

    private static bool IsStep(JsonArray step) =>
        step.Count >= 2 && step.Take(2).All(number => number?.GetValueKind() == JsonValueKind.Number);

    private static float ReadTorpedoProtection()
    {
        if (float.TryParse(ClientConfig.GetValue("torpedo_protect_distance"), CultureInfo.InvariantCulture, out float distance))
            return distance;
        Log.Console.Error("check common string key torpedo_protect_distance");
        return UsualTorpedoProtection;
    }
}
