namespace Ostrel.Rules.Catalogue;

/// <summary>A long-running goal of players, reached in levels.</summary>
public sealed class AchievesClassItem
{
    public long Id { get; init; }

    /// <summary>Leads to the screen where progress is made; -1 for none.</summary>
    public long link { get; init; } = -1;

    /// <summary>The achievement under one of whose levels this one hangs; 0 for none.</summary>
    public long pre_achievement_id { get; init; }

    /// <summary>The lowest player level at which it is shown.</summary>
    public long minrank { get; init; }

    /// <summary>The levels, the lowest first.</summary>
    public List<AchievesReward> list { get; } = [];

    internal static AchievesClassItem Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            link = row.GetInt("link"),
            pre_achievement_id = row.GetInt("pre_achievement_id"),
            minrank = row.GetInt("minrank"),
        };
}

/// <summary>One level of an achievement.</summary>
public sealed class AchievesReward
{
    private readonly ItemCatalogue _catalogue;

    internal AchievesReward(ItemCatalogue catalogue, IRow row)
    {
        _catalogue = catalogue;
        Id = row.GetInt("Id");
        achievement_id = row.GetInt("achievement_id");
        level = row.GetInt("level");
        target_val = row.GetInt("target_val");
        pre_achievement_level = row.GetInt("pre_achievement_level");
        rewards = row.Text("reward");
        i18n_name = row.Text("i18n_name");
        i18n_detail = row.Text("i18n_detail");
    }

    public long Id { get; }

    public long achievement_id { get; }

    public string i18n_name { get; }

    public string i18n_detail { get; }

    public long target_val { get; }

    /// <summary>From 1.</summary>
    public long level { get; }

    /// <summary>The level of the achievement above that opens this one.</summary>
    public long pre_achievement_level { get; }

    public string rewards { get; }

    /// <summary>The rewards by item id.</summary>
    public IReadOnlyDictionary<long, PlayerItem> dic => field ??= _catalogue.ParseRewards(rewards);
}
