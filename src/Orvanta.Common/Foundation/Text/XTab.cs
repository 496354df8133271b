namespace Orvanta.Common;

/// <summary>Builds a text of nested, indented lines.</summary>
public sealed class XTab(int tabspace = 2)
{
    private readonly List<Line> _lines = [];
    private int _tabs;
    private string? _text;

    public void Add(string line)
    {
        _lines.Add(new Line(_tabs, line));
        _text = null;
    }

    /// <summary>Indents the lines that <paramref name="handle"/> adds by one level.</summary>
    public void Tab(Action handle)
    {
        _tabs++;
        try
        {
            handle();
        }
        finally
        {
            _tabs--;
        }
    }

    public override string ToString() =>
        _text ??= string.Join('\n', _lines.Select(line => new string(' ', tabspace * line.Tabs) + line.Text));

    private readonly record struct Line(int Tabs, string Text);
}
