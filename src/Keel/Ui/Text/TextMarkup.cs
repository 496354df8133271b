using System.Text;

namespace Keel;

/// <summary>
/// Text with its inline colours and links taken out: "[RRGGBB]", "[RRGGBBAA]", "[-]" back to the colour before,
/// "[url=id]" and "[/url]". All other brackets are text.
/// </summary>
public sealed class TextMarkup
{
    private readonly List<Span> _spans = [];

    private TextMarkup(string text) => Text = text;

    public string Text { get; private set; }

    public readonly record struct Span(int Start, Color? Color, string? Url);

    /// <summary>The colour and link of each stretch, by where it starts; text before the first has neither.</summary>
    public IReadOnlyList<Span> Spans => _spans;

    public static TextMarkup Plain(string text) => new(text);

    public static TextMarkup Parse(string text)
    {
        var result = new TextMarkup(text);
        if (!text.Contains('['))
            return result;
        var plain = new StringBuilder(text.Length);
        var colors = new Stack<Color>();
        string? url = null;
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '[' ? text.IndexOf(']', i) : -1;
            if (end < 0 || !TryTag(text.AsSpan(i + 1, end - i - 1), colors, ref url))
            {
                plain.Append(text[i]);
                continue;
            }
            result._spans.Add(new Span(plain.Length, colors.TryPeek(out Color c) ? c : null, url));
            i = end;
        }
        result.Text = plain.ToString();
        return result;
    }

    /// <summary>The text without its markup, as it reads on the screen.</summary>
    public static string Strip(string text) => Parse(text).Text;

    private static bool TryTag(ReadOnlySpan<char> tag, Stack<Color> colors, ref string? url)
    {
        if (tag is "-")
            return colors.TryPop(out _) || true;
        if (tag is "/url")
        {
            url = null;
            return true;
        }
        if (tag.StartsWith("url="))
        {
            url = tag[4..].ToString();
            return true;
        }
        if (tag.StartsWith("#") || !Color.TryParse(tag, out Color color))
            return false;
        colors.Push(color);
        return true;
    }
}
