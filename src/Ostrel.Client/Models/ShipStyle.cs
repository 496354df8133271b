/*
 * Answers how one ship looks by reading her nation's model sheet, or that of the US if the nation
 * has none. The constructor picks a general line for the class and the special lines that outrank
 * it, then follows them to the sheets for hull, towers, funnel and guns. Has, Text, Number and
 * Numbers use the same lookup, so callers see the same order of precedence.
 */
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// How a ship is drawn: what its nation built in that class and year, and what the sheet says of this very ship.
/// </summary>
public sealed class ShipStyle
{
    private readonly ModelText _general;

    /// <summary>The lines that come before the general one, the strongest first.</summary>
    private readonly ModelText[] _special;

    public ShipStyle(ModelSheets sheets, ShipPlan plan)
    {
        ModelText nation =
            sheets.Find("nation", plan.Nation) ?? sheets.Find("nation", "US") ?? throw new FormatException("No nation has a model sheet");
        string word = plan.Class.ToString().ToLowerInvariant();
        // The first line that fits wins, so the order of lines in the nation's sheet matters.
        _general =
            nation.Lines.FirstOrDefault(l => l.Word == word && l.HoldsFor(plan.Year, plan.Fit))
            ?? throw new FormatException($"{nation.Place}: {nation.Name} has no line for a {word} of {plan.Year}");
        // Skin outranks refit, and refit outranks the ship's own line. At most one skin line
        // counts, and only with skin works; ship lines are matched by full name, whatever the year
        // or fit.
        _special =
        [
            .. For("skin").Take(plan.HasSkinWorks ? 1 : 0),
            .. For("refit"),
            .. nation.Lines.Where(l => l.Word == "ship" && string.Join(' ', l.Names) == plan.Name),
        ];

        // From here on values are looked up through Line, so both fields above must be set first.
        Form = HullForm.Read(Sheet(sheets, "hull"));
        Bridge = Has("bridge") ? Sheet(sheets, "tower", "bridge") : null;
        After = Has("after") ? Sheet(sheets, "tower", "after") : null;
        Funnel = Has("funnel") ? FunnelStyle.Read(Sheet(sheets, "funnel")) : new FunnelStyle();
        ModelText guns = sheets.Get("guns", Text("guns", "plain"), _general);
        (Guns, SecondaryGuns) = (GunStyle.Read(guns, plan.Fit.Gun), GunStyle.Read(guns, version: 1));
        Paint = Colors([.. nation.Lines.Where(l => l.Word == "paint" && l.HoldsFor(plan.Year, plan.Fit))]);
        Flag = ReadFlag(nation.Lines.First(l => l.Word == "flag"));

        IEnumerable<ModelText> For(string kind) =>
            nation.Lines.Where(l => l.Word == kind && l.Names.Contains(word) && l.HoldsFor(plan.Year, plan.Fit));
    }

    public HullForm Form { get; }

    public ModelText? Bridge { get; }

    public ModelText? After { get; }

    public FunnelStyle Funnel { get; }

    public GunStyle Guns { get; }

    /// <summary>Those of the ship as she was built: new main guns don't change them.</summary>
    public GunStyle SecondaryGuns { get; }

    public HullPaint Paint { get; }

    /// <summary>Rows of colours, from the top and from the staff.</summary>
    public Color[][] Flag { get; }

    public bool Has(string key) => Line(key).Has(key);

    public string Text(string key, string otherwise = "") => Line(key).Text(key, otherwise);

    public float Number(string key, float otherwise) => Line(key).Number(key, otherwise);

    public float[] Numbers(string key, int count) => Line(key).Numbers(key, count);

    private static Color[][] ReadFlag(ModelText flag)
    {
        // The names on the flag's line are its palette and each character picks one: "01,10" makes
        // two rows of two colours, with 0 for the first name.
        return [.. flag.Text("rows").Split(',').Select(row => row.Select(ColorOf).ToArray())];

        Color ColorOf(char digit) =>
            Color.TryParse(flag.Names.ElementAtOrDefault(digit - '0') ?? "", out Color color)
                ? color
                : throw new FormatException($"{flag.Place}: the flag has no colour {digit}");
    }

    /// <summary>
    /// Each key is looked up by itself, so a skin may give the bridge while the general line still
    /// gives the funnel.
    /// </summary>
    private ModelText Line(string key) => Array.Find(_special, line => line.Has(key)) ?? _general;

    private ModelText Sheet(ModelSheets sheets, string word, string? key = null) => sheets.Get(word, Text(key ?? word), Line(key ?? word));

    private HullPaint Colors(ModelText[] coats)
    {
        var gray = new Color(0.5f, 0.54f, 0.57f);
        // The word is also the key of the deck's colour. With "steel" the deck looks just like
        // SteelDeck; any other word gets the surface of planks. Parts that no coat names turn
        // gray.
        string deck = Text("deck", "planks");
        return new HullPaint(
            Side: new Paint(Of("side"), Surface.Steel),
            House: new Paint(Of("house"), Surface.Steel),
            Deck: new Paint(Of(deck), deck == "steel" ? Surface.Bare : Surface.Planks),
            SteelDeck: new Paint(Of("steel"), Surface.Bare),
            Bottom: new Paint(Of("bottom"), Surface.Bare),
            Boot: new Paint(new Color(0.07f, 0.07f, 0.075f), Surface.Bare),
            Metal: new Paint(new Color(0.2f, 0.21f, 0.22f), Surface.Bare),
            Glass: new Paint(new Color(0.07f, 0.1f, 0.13f), Surface.Glass)
        );

        Color Of(string part) => Array.Find(coats, coat => coat.Has(part))?.Color(part, gray) ?? gray;
    }
}
