using System.Diagnostics.CodeAnalysis;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <summary>What everybody asks of the game's tables besides items. Each table is read whole at its first use.</summary>
public sealed partial class GameDataManager(Func<DB> database, SqlFile statements)
{
    /// <summary>The database of what this machine keeps for its player.</summary>
    public const string PlayerDataDB = "playerData";

    private static readonly FromTables<GameDataManager> s_shared = new(() => new GameDataManager(() => DB.Get(), Sql.Client));

    [AllowNull]
    public static GameDataManager ShareManager
    {
        get => s_shared.Value;
        set => s_shared.Value = value;
    }

    /// <summary>The ship types in the order in which players see them.</summary>
    public IReadOnlyList<ShipProto> AllShipProtos => GameTables.Catalogue.Ships;

    public IReadOnlyDictionary<long, ShipProto> AllShipProtosDic => GameTables.Catalogue.ShipsById;

    /// <summary>The nations that have a ship line of their own, by id.</summary>
    public IEnumerable<ShipNation> AllShipNations => GameTables.Catalogue.ShipNations();

    /// <summary>Every component of every ship, in the order of its research tree.</summary>
    public IReadOnlyList<ShipComponent> ShipComponents => field ??= [.. Rows("SelectShipComponents").Select(ShipComponent.Read)];

    /// <summary>A ship grows by research, not by levels: screens that show her level show the first.</summary>
    public static long GetPlayerShipLevel(PlayerShip ship) => 1;

    public long GetShipLevel(PlayerShip ship) => GetPlayerShipLevel(ship);

    /// <summary>The experience that a ship's level spans and how much of it is still to gain: none, so a bar must not divide.</summary>
    public (long Span, long Left) GetShipExperienceInfo(PlayerShip ship) => (0, 0);

    public ShipProto? GetShipProto(long shipProtoId) => AllShipProtosDic.GetValueOrDefault(shipProtoId);

    public ShipProto? GetShipProto([ItemKey] string keyname) => GameTables.Catalogue.ShipOf(keyname);

    public string GetShipKeynameById(long shipProtoId) => GetShipProto(shipProtoId)?.KeyName ?? "";

    public string GetShipNameByShipProtoId(long shipProtoId) => GetShipProto(shipProtoId)?.Name ?? "";

    public int GetShipCountForType(ShipType type) => AllShipProtos.Count(ship => ship.ShipType == type.ToString() && ship.CanShow);

    public int GetShipCountNotDiamond(ShipType type) =>
        AllShipProtos.Count(ship => ship.ShipType == type.ToString() && !ship.CanBuyByDiamond);

    /// <summary>Whether the player has researched all that the ship needs.</summary>
    public bool CanBuyShip(long shipProtoId) =>
        GetShipProto(shipProtoId) is { IsEnabled: true } ship
        && ship.UnlockInfos.TrueForAll(info =>
            UserData.HasComponent(UserData.Instance.GetShipByProto(info.UnlockByShipProtoId), info.UnlockByItemId)
        );

    public long GetShipComponentLevelPriceBundleId(long ship_proto_id, long component_id, long level) =>
        First(
            statements["GetShipComponentLevelPriceBundle"],
            new
            {
                ship_proto_id,
                component_id,
                level,
            },
            row => row.GetInt("price_bundle_id"),
            -1
        );

    public long GetShipComponentLevelId(long ship_proto_id, long component_id, long level) =>
        First(
            statements["GetShipComponentLevelID"],
            new
            {
                ship_proto_id,
                component_id,
                level,
            },
            row => row.GetInt("id"),
            -1
        );

    public string GetShipComponentDetailKey(long ship_proto_id, long component_id) =>
        First(statements["GetShipComponentDetailKey"], new { ship_proto_id, component_id }, row => row.GetString("key"), null) ?? "";

    /// <summary>The id of a kind of account, such as a partner's.</summary>
    public long GetAccountIdByName(string domain) => First(statements["SelectAccountDomain"], domain, row => row.GetInt("id"), 0);

    public string GetSailorNationSeries(long nationId) => GameTables.Catalogue.Nations.GetValueOrDefault(nationId)?.SeriesName ?? "";

    public string GetItemSubFamilyName(long subFamilyId) =>
        GameTables.Catalogue.SubFamilies.GetValueOrDefault(subFamilyId)?.LocalName ?? "";

    /// <summary>What a skill effect changes; an empty change, with a warning, when there is no such effect.</summary>
    public ShipPropertyModifier GetShipPro(long Id)
    {
        ShipPropertyModifier? effect = First(
            statements["GetSkillEffectInformation"],
            new { Id },
            row => new ShipPropertyModifier
            {
                ShipPropertyId = row.GetInt("ShipPropertyId"),
                Type = row.GetString("type") ?? "",
                Value = row.GetDouble("value"),
            },
            null
        );
        if (effect is null)
            Log.Console.Warn($"shipPropertyModifer.TargetID:{Id}not found");
        return effect ?? new ShipPropertyModifier();
    }

    public long GetCountSkillCategory() =>
        First("SELECT count(*) AS count FROM skill_category_prototypes", null, row => row.GetInt("count"), 0);

    public long GetCountQuality() => First("SELECT count(*) AS count FROM skill_quality_prototypes", null, row => row.GetInt("count"), 0);

    public long GetSkillPreLevelSum(long quality) =>
        First("SELECT pre_level_sum FROM skill_quality_prototypes WHERE id = ?", quality, row => row.GetInt("pre_level_sum"), 0);

    private IEnumerable<IRow> Rows(string statement) => database().Rows(statements[statement]);

    private T First<T>(string query, object? parameters, Func<IRow, T> read, T missing)
    {
        using Orvanta.Db.DbQuery? row = database().ReadOne(query, parameters);
        return row is null ? missing : read(row);
    }
}

/// <summary>A component in a ship's research tree.</summary>
public sealed record ShipComponent(long PiShipId, long PiComponentId, long Order, string Status)
{
    internal static ShipComponent Read(IRow row) =>
        new(row.GetInt("pi_ship_id"), row.GetInt("pi_component_id"), row.GetInt("order"), row.GetString("status") ?? "");
}
