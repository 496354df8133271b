using Orvanta.Common.Dirty;

namespace Ostrel.Client.Social;

/// <summary>Masks what others wrote, whatever their server lets through.</summary>
internal static class ForbiddenWords
{
    private static readonly FromTables<DirtyDetect> s_words = new(() =>
        new DirtyDetect(GameTables.Rows("SelectForbiddenWords").Select(row => row.GetString("word")!))
    );

    public static string Mask(string text) => s_words.Value.Mask(text);
}
