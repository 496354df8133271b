using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>What the tables have on a sailor who can be hired.</summary>
/// <param name="Nation">0 for one who serves any nation.</param>
public sealed record SailorGood(string Icon, long Nation, int Job, int Talent, bool IsBook)
{
    /// <summary>The type of books, which the tables list among the sailors.</summary>
    private const long Book = 3;

    private static readonly FromTables<Dictionary<long, SailorGood>> s_byItem = new(() =>
        GameTables
            .Rows("LoadSailorNewBieProtoTypes")
            .ToDictionary(
                row => row.GetInt("id") + FixedItemIds.FirstSailor,
                row => new SailorGood(
                    row.GetString("born_icon") ?? "",
                    row.GetInt("born_nation"),
                    (int)row.GetInt("born_title"),
                    (int)row.GetInt("talent"),
                    row.GetInt("type") == Book
                )
            )
    );

    /// <summary>Null for an item that is no sailor.</summary>
    public static SailorGood? Find(long item) => s_byItem.Value.GetValueOrDefault(item);
}
