namespace Ostrel.Client.Live;

/// <summary>A tab of the event window.</summary>
/// <param name="Title">Key of its text.</param>
/// <param name="IsHidden">It has a window or a banner of its own.</param>
public sealed record ActivityTab(long Id, string Title, bool IsHidden)
{
    public const long Notices = 2,
        Gifts = 4,
        Newcomers = 5;

    private static readonly FromTables<List<ActivityTab>> s_all = new(() =>
        [
            .. GameTables
                .Rows("SelecctActivityTabData")
                .Select(row => new ActivityTab(row.GetInt("id"), row.GetString("title") ?? "", row.GetInt("is_hidden") == 1)),
        ]
    );

    public static IEnumerable<ActivityTab> Shown => s_all.Value.Where(tab => !tab.IsHidden);

    public static bool IsTabHidden(long id) => s_all.Value.Exists(tab => tab.Id == id && tab.IsHidden);
}
