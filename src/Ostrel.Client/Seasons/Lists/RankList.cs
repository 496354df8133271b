using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>A list of the rank window.</summary>
/// <param name="Name">Key of a text, as is <paramref name="Tips"/>.</param>
/// <param name="Category">Key of the name of the lists that it stands with.</param>
/// <param name="Type">Of lists of battles: 1 ships sunk, 2 damage, 3 share of victories.</param>
public sealed record RankList(
    long Id,
    string KeyName,
    string Name,
    string Category,
    string Tips,
    bool ShowFriend,
    bool ShowFleet,
    long Type,
    IReadOnlyList<RankReward> Rewards
)
{
    private const long ShareOfVictories = 3;

    private static readonly FromTables<IReadOnlyList<RankList>> s_shown = new(Read);

    /// <summary>Those that players see, in their order.</summary>
    public static IReadOnlyList<RankList> All => s_shown.Value;

    /// <summary>By merit, not by battles.</summary>
    public bool IsOfSeason => IsOfFleets || KeyName.EndsWith("season_player", StringComparison.Ordinal);

    public bool IsOfFleets => KeyName.EndsWith("season_fleet", StringComparison.Ordinal);

    public bool IsOfLastSeason => KeyName.StartsWith("last_", StringComparison.Ordinal);

    /// <summary>There was a last season, and there are fleets.</summary>
    public bool IsOpen =>
        (!IsOfLastSeason || UserData.Instance.SeasonInfo?.Season?.LastSeasonId > 0) && (!IsOfFleets || HubMenus.Has(MainUIMenu.Fleet));

    public IEnumerable<RankType2> Scopes
    {
        get
        {
            yield return RankType2.ALL;
            if (ShowFriend)
                yield return RankType2.FRIEND;
            if (ShowFleet)
                yield return RankType2.FLEET;
        }
    }

    /// <summary>A score as the rows show it.</summary>
    public string Write(long score) => GameUtil.ConvertToString(score) + (!IsOfSeason && Type == ShareOfVictories ? " %" : "");

    private static List<RankList> Read()
    {
        Dictionary<long, (string Name, string Tips)> categories = GameTables
            .Rows("SelectRankListCategory")
            .Where(row => row.GetInt("Show") == 1)
            .ToDictionary(row => row.GetInt("Id"), row => (row.GetString("Name")!, row.GetString("Tips")!));
        ILookup<long, RankReward> rewards = GameTables
            .Rows("SelectNewRankRewards")
            .Select(row =>
                (List: row.GetInt("RankListId"), Tier: new RankReward(row.GetInt("Rank"), Util.DeserializeItems(row.GetString("Rewards"))))
            )
            .ToLookup(row => row.List, row => row.Tier);
        return
        [
            .. GameTables
                .Rows("SelectRankList")
                .Where(row => row.GetInt("Show") == 1 && categories.ContainsKey(row.GetInt("CategoryId")))
                .Select(row => new RankList(
                    row.GetInt("Id"),
                    row.GetString("KeyName")!,
                    row.GetString("Name")!,
                    categories[row.GetInt("CategoryId")].Name,
                    categories[row.GetInt("CategoryId")].Tips,
                    row.GetInt("ShowFriend") == 1,
                    row.GetInt("ShowFleet") == 1,
                    row.GetInt("Type"),
                    [.. rewards[row.GetInt("Id")]]
                )),
        ];
    }
}
