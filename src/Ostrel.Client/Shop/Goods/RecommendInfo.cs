namespace Ostrel.Client.Shop;

public enum RecommendType
{
    /// <summary>A large banner.</summary>
    Theme = 1,
    Fine = 2,
    Hot = 3,
}

/// <summary>A good that the shop's first page points out.</summary>
/// <param name="Icon">The picture of a banner.</param>
public sealed record RecommendInfo(RecommendType Type, long GoodId, string Icon)
{
    private static readonly FromTables<List<RecommendInfo>> s_all = new(() =>
        [
            .. GameTables
                .Rows("GetShopRecommendPrototypes")
                .Select(row => new RecommendInfo((RecommendType)row.GetInt("id"), row.GetInt("good_id"), row.GetString("icon") ?? "")),
        ]
    );

    public static IReadOnlyList<RecommendInfo> All => s_all.Value;
}
