using Keel;

namespace Ostrel.Client.Social;

/// <summary>A chat as it grows. It stays at its end unless the player has scrolled back.</summary>
public sealed class ChatLines : Component
{
    private const float AtEndFrom = 0.98f;

    public Node Rows = null!;
    public Template Row = null!;
    public ScrollView View = null!;

    public void Show(IEnumerable<ChatMsg_t> lines)
    {
        Rows.FillRows(Row, lines, Fill);
        View.Progress = 1;
    }

    /// <param name="most">The oldest lines beyond this many go.</param>
    public void Add(ChatMsg_t line, int most)
    {
        bool isAtEnd = View.ShownPart >= 1 || View.Progress >= AtEndFrom;
        Fill(Row.Spawn(Rows), line);
        for (int i = 0; i < Rows.Children.Count - most; i++)
            Rows.Children[i].Destroy();
        if (isAtEnd || line.IsOwn)
            View.Progress = 1;
    }

    private static void Fill(Node row, ChatMsg_t line) => row.Need<ChatItem>().SetChatData(line);
}
