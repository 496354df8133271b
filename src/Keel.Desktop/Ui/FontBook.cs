using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Keel.Desktop;

/// <summary>A typeface with all that drawing and shaping need of it.</summary>
internal sealed class FontFace
{
    /// <summary>Shaping works in whole numbers; this many make the font size.</summary>
    public const int Em = 4096;

    private FontFace(SKTypeface typeface, SKStreamAsset file, int index, Feature[] features)
    {
        Typeface = typeface;
        Features = features;
        using Blob blob = file.ToHarfBuzzBlob();
        using var face = new Face(blob, index);
        Shaper = new HarfBuzzSharp.Font(face);
        Shaper.SetScale(Em, Em);
        Shaper.SetFunctionsOpenType();
        _letters = new SKFont(typeface);
    }

    private readonly SKFont _letters;

    /// <summary>Null if the typeface has no letters to read, as the one that Skia calls its default.</summary>
    public static FontFace? Open(SKTypeface? typeface, Feature[] features) =>
        typeface?.OpenStream(out int index) is { } file ? new FontFace(typeface, file, index, features) : null;

    public SKTypeface Typeface { get; }

    public Feature[] Features { get; }

    public HarfBuzzSharp.Font Shaper { get; }

    public bool Has(int letter) => _letters.ContainsGlyph(letter);
}

/// <summary>
/// The fonts of the style sheet: <c>font-text = Inter 500, Noto Sans CJK SC</c> names families with their weights. A letter
/// comes from the first that has it, or else from any font of the system.
/// </summary>
internal sealed class FontBook(Assets assets, EngineLog log)
{
    private const string Otherwise = "Inter 500, Noto Sans CJK SC, Segoe UI, Helvetica Neue, Noto Sans, DejaVu Sans";

    private readonly Dictionary<string, Chain> _chains = [];
    private readonly Dictionary<(string Name, string Features), int> _known = [];
    private readonly List<FontFace> _faces = [];
    private bool _lacksLetters;

    private sealed class Chain
    {
        public List<int> Faces { get; } = [];

        public Dictionary<int, int> ByLetter { get; } = [];
    }

    public OwnFonts Own { get; } = new(assets.Files);

    public FontFace this[int face] => _faces[face];

    /// <summary>The face that shows a letter in a font of the style.</summary>
    public int FaceOf(string font, Rune letter)
    {
        Chain chain = ChainOf(font);
        if (chain.ByLetter.TryGetValue(letter.Value, out int face))
            return face;
        face = chain.Faces.Find(f => _faces[f].Has(letter.Value), -1);
        if (face < 0)
            face = AskSystem(chain, letter);
        return chain.ByLetter[letter.Value] = face;
    }

    private int AskSystem(Chain chain, Rune letter)
    {
        // Chinese letters in a bold line are bold, too.
        SKFontStyle like = _faces[chain.Faces[0]].Typeface.FontStyle;
        SKTypeface? found = SKFontManager.Default.MatchCharacter(null, like, null, letter.Value);
        if (found is not null && Take($"{found.FamilyName} {found.FontWeight}", found, "") is { } face)
        {
            chain.Faces.Add(face);
            return face;
        }
        if (!_lacksLetters)
            log.Warn($"No font has the letter {letter}: please install one with Chinese and Korean.");
        _lacksLetters = true;
        return chain.Faces[0];
    }

    private Chain ChainOf(string font)
    {
        if (_chains.TryGetValue(font, out Chain? chain))
            return chain;
        chain = new Chain();
        string families = assets.Style.Find("font-" + font) ?? assets.Style.Find("font-text") ?? Otherwise;
        chain.Faces.AddRange(FindAll(families));
        if (chain.Faces.Count == 0)
            chain.Faces.AddRange(FindAll(Otherwise));
        if (chain.Faces.Count == 0)
            chain.Faces.AddRange(FindAll(string.Join(',', SKFontManager.Default.FontFamilies)).Take(1));
        if (chain.Faces.Count == 0)
            WindowLog.GiveUp("no font is installed");
        return _chains[font] = chain;
    }

    private IEnumerable<int> FindAll(string families) =>
        families.Trim('"').Split(',', StringSplitOptions.TrimEntries).Select(Find).OfType<int>();

    /// <summary>"Inter Display 700 +tnum": a family, a weight, and switches of the font.</summary>
    private int? Find(string text)
    {
        string features = "";
        int plus = text.IndexOf('+');
        if (plus >= 0)
            (text, features) = (text[..plus].Trim(), text[(plus + 1)..]);
        int space = text.LastIndexOf(' ');
        int weight = 400;
        if (space > 0 && int.TryParse(text[(space + 1)..], out int given))
            (text, weight) = (text[..space], given);
        if (Own.Find(text, weight) is { } own)
            return Take($"{text} {weight}", own, features);
        SKTypeface? typeface = SKFontManager.Default.MatchFamily(text, new SKFontStyle(weight, 5, SKFontStyleSlant.Upright));
        return typeface is null || !typeface.FamilyName.StartsWith(text.Split(' ')[0])
            ? null
            : Take($"{text} {weight}", typeface, features);
    }

    private int? Take(string name, SKTypeface typeface, string features)
    {
        if (_known.TryGetValue((name, features), out int face))
            return face;
        Feature[] switches = features.Length == 0 ? [] : [.. features.Split('+').Select(static f => Feature.Parse(f.Trim()))];
        if (FontFace.Open(typeface, switches) is not { } opened)
            return null;
        _faces.Add(opened);
        return _known[(name, features)] = _faces.Count - 1;
    }
}

internal static class ListSearch
{
    public static int Find(this List<int> list, Predicate<int> fits, int otherwise)
    {
        int index = list.FindIndex(fits);
        return index < 0 ? otherwise : list[index];
    }
}
