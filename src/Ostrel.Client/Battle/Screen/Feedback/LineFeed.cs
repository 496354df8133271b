using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A short list of coloured lines, oldest first, each of which goes after a while.</summary>
public class LineFeed : Component
{
    private const float FadeSeconds = 0.3f;

    /// <summary>A row with a label "Text" and a sprite "Icon". The label must not read markup: lines hold players' names.</summary>
    public Template LineTemplate = null!;

    /// <summary>The most lines that are kept.</summary>
    public int Line = 4;

    public float staytime = 4;

    private readonly List<(Widget Row, string Text, double Until)> _lines = [];

    /// <summary>A text that is listed already is dropped.</summary>
    public void Add(string text, Color color, string icon = "")
    {
        if (_lines.Exists(line => line.Text == text))
            return;
        Node row = LineTemplate.Spawn(Node);
        Label label = row.Part<Label>("Text");
        Sprite sign = row.Part<Sprite>("Icon");
        (label.Text, label.Color) = (text, Brighten(color));
        (sign.Name, sign.Color, sign.Node.Active) = (icon, label.Color, icon.Length > 0);
        _lines.Add((row.Need<Widget>(), text, Engine.Time.Now + staytime));
        if (_lines.Count > Line)
            RemoveOldest();
    }

    protected override void OnFrame()
    {
        while (_lines.Count > 0 && _lines[0].Until <= Engine.Time.Now)
            RemoveOldest();
        foreach ((Widget row, _, double until) in _lines)
            row.Alpha = MathF.Min((float)(until - Engine.Time.Now) / FadeSeconds, 1);
    }

    /// <summary>Dark colours are hard to read on the row's dark glass.</summary>
    private static Color Brighten(Color color)
    {
        float gain = 1 / MathF.Max(color.R, MathF.Max(color.G, color.B));
        return Color.Mix(color * new Color(gain, gain, gain), Color.White, 0.2f);
    }

    private void RemoveOldest()
    {
        _lines[0].Row.Node.Destroy();
        _lines.RemoveAt(0);
    }
}
