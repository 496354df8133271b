using Orvanta.Common.Dirty;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Social;

/// <summary>Finds words that are not allowed in what players write.</summary>
public sealed class WordFilter(GameTables tables)
{
    private readonly DirtyDetect _words = new(tables.Read("SelectForbiddenWords", row => row.GetString("word")!));

    public bool Allows(string text) => !_words.Finds(text);

    public string Mask(string text) => _words.Mask(text);
}
