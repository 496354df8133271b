using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>The players' ranks.</remarks>
public sealed partial class GameDataManager
{
    /// <summary>The experience that each rank needs, by its level.</summary>
    public static IReadOnlyDictionary<long, long> RankRequireExperienceInfo => ShareManager.RankExperience;

    /// <summary>The VIP levels from 1.</summary>
    public IReadOnlyList<VipLevel> VipLevels =>
        field ??= [.. Rows("SelctVipLevelsPrototypes").Select(VipLevel.Read).Where(level => level.Level != 0)];

    /// <summary>The leagues of a season, from the lowest.</summary>
    public IReadOnlyList<MeritLevel> MeritLevels =>
        field ??= [.. database().Rows(statements["SelectAllMeritlevelBySeason"], 0).Select(MeritLevel.Read)];

    /// <summary>The tasks that raise the player's rank, by id.</summary>
    public IReadOnlyDictionary<long, TaskAndReward> TaskDicForRank => field ??= TaskAndReward.Read(Rows);

    private IReadOnlyList<PlayerRank> Ranks =>
        field ??= [
            .. Rows("SelectRanks")
                .Select(row => new PlayerRank(row.GetInt("level"), row.GetString("name") ?? "", row.GetInt("required_experience"))),
        ];

    private Dictionary<long, long> RankExperience => field ??= Ranks.ToDictionary(rank => rank.Level, rank => rank.RequiredExperience);

    /// <summary>The highest rank that an amount of experience reaches, at least the one that players start with.</summary>
    public PlayerRank GetCurrentRank(long experience)
    {
        // A loop, as the port asks for the player's level all the time.
        for (int i = Ranks.Count - 1; i > 0; i--)
            if (Ranks[i].RequiredExperience <= experience)
                return Ranks[i];
        return Ranks.FirstOrDefault() ?? new PlayerRank(0, "", 0);
    }

    /// <summary>The rank to reach next; the highest one when there is none above.</summary>
    public PlayerRank GetNextRank(long experience) =>
        Ranks.FirstOrDefault(rank => rank.RequiredExperience > experience) ?? Ranks.LastOrDefault() ?? new PlayerRank(1, "", 0);

    /// <summary>The player's level.</summary>
    public long GetCurrentRankId() => GetCurrentRank(UserData.Instance.PlayerExperience).Level;

    /// <summary>The highest league that an amount of merit reaches, at least the lowest.</summary>
    public MeritLevel GetMeritLevel(long merit) => MeritLevels.LastOrDefault(league => league.requiredMerit <= merit) ?? MeritLevels[0];

    /// <summary>The player's league in this season.</summary>
    public MeritLevel GetCurrentMeritLevel() => GetMeritLevel(UserData.Instance.GetItem("merit"));

    public string GetRankNameByRankId(long id) => First(statements["SelectRankName"], id, row => row.GetString("name"), null) ?? "";

    /// <summary>The level from which a player can use a feature; 0 for what needs none.</summary>
    public long GetFeatureUnlockRank(string feature) => First(statements["SelectFeatureLevel"], feature, row => row.GetInt("level"), 0);
}

/// <param name="Name">Key of the name's text.</param>
public sealed record PlayerRank(long Level, string Name, long RequiredExperience);

/// <summary>A league of ranked matches.</summary>
/// <param name="rewards">For reaching it.</param>
/// <param name="showRewards">The one among them that the game advertises, if any.</param>
/// <param name="seasonRewards">For standing there when the season ends.</param>
public sealed record MeritLevel(
    long level,
    string nameKey,
    long requiredMerit,
    bool levelProtect,
    long MinShipLevel,
    long MaxShipLevel,
    IReadOnlyList<PlayerItem> rewards,
    PlayerItem? showRewards,
    IReadOnlyList<PlayerItem> seasonRewards
)
{
    public bool Admits(long shipLevel) => MinShipLevel <= shipLevel && shipLevel <= MaxShipLevel;

    internal static MeritLevel Read(IRow row) =>
        new(
            row.GetInt("level"),
            row.GetString("i18n_name") ?? "",
            row.GetInt("required_merit"),
            row.GetInt("level_protect") == 1,
            row.GetInt("min_ship_level"),
            row.GetInt("max_ship_level"),
            Util.DeserializeItems(row.GetString("rewards")),
            Util.DeserializeItems($"[{row.GetString("show_rewards")}]").FirstOrDefault(),
            Util.DeserializeItems(row.GetString("summarize_rewards"))
        );
}
