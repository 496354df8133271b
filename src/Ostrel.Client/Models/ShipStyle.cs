using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// How a ship is drawn: what its nation built in that class and year, and what the sheet says of this very ship.
/// </summary>
public sealed class ShipStyle
{
    private readonly ModelText _general;
    private readonly ModelText? _own,
        _refit;

    public ShipStyle(ModelSheets sheets, ShipPlan plan)
    {
        ModelText nation =
            sheets.Find("nation", plan.Nation) ?? sheets.Find("nation", "US") ?? throw new FormatException("No nation has a model sheet");
        string word = plan.Class.ToString().ToLowerInvariant();
        _general =
            nation.Lines.FirstOrDefault(l => l.Word == word && l.HoldsFor(plan.Year))
            ?? throw new FormatException($"{nation.Place}: {nation.Name} has no line for a {word} of {plan.Year}");
        _own = nation.Lines.FirstOrDefault(l => l.Word == "ship" && string.Join(' ', l.Names) == plan.Name);
        _refit = plan.IsRefitted
            ? nation.Lines.FirstOrDefault(l => l.Word == "refit" && l.Names.Contains(word) && l.HoldsFor(plan.Year))
            : null;

        Form = HullForm.Read(Sheet(sheets, "hull"));
        Bridge = Has("bridge") ? Sheet(sheets, "tower", "bridge") : null;
        After = Has("after") ? Sheet(sheets, "tower", "after") : null;
        Funnel = Has("funnel") ? FunnelStyle.Read(Sheet(sheets, "funnel")) : new FunnelStyle();
        Guns = GunStyle.Read(sheets.Get("guns", Text("guns", "plain"), _general));
        Paint = Colors(nation.Lines.First(l => l.Word == "paint"));
        Flag = ReadFlag(nation.Lines.First(l => l.Word == "flag"));
    }

    public HullForm Form { get; }

    public ModelText? Bridge { get; }

    public ModelText? After { get; }

    public FunnelStyle Funnel { get; }

    public GunStyle Guns { get; }

    public HullPaint Paint { get; }

    /// <summary>Rows of colours, from the top and from the staff.</summary>
    public Color[][] Flag { get; }

    public bool Has(string key) => Line(key).Has(key);

    public string Text(string key, string otherwise = "") => Line(key).Text(key, otherwise);

    public float Number(string key, float otherwise) => Line(key).Number(key, otherwise);

    private static Color[][] ReadFlag(ModelText flag)
    {
        return [.. flag.Text("rows").Split(',').Select(row => row.Select(ColorOf).ToArray())];

        Color ColorOf(char digit) =>
            Color.TryParse(flag.Names.ElementAtOrDefault(digit - '0') ?? "", out Color color)
                ? color
                : throw new FormatException($"{flag.Place}: the flag has no colour {digit}");
    }

    private ModelText Line(string key) =>
        _refit?.Has(key) == true ? _refit
        : _own?.Has(key) == true ? _own
        : _general;

    private ModelText Sheet(ModelSheets sheets, string word, string? key = null) => sheets.Get(word, Text(key ?? word), _own ?? _general);

    private HullPaint Colors(ModelText t)
    {
        var gray = new Color(0.5f, 0.54f, 0.57f);
        bool planks = Text("deck", "planks") == "planks";
        Color side = t.Color("side", gray),
            deck = t.Color(planks ? "planks" : "steel", gray);
        return new HullPaint(
            Side: new Paint(side, Surface.Steel),
            House: new Paint(t.Color("house", side), Surface.Steel),
            Deck: new Paint(deck, planks ? Surface.Planks : Surface.Bare),
            SteelDeck: new Paint(t.Color("steel", gray), Surface.Bare),
            Bottom: new Paint(t.Color("bottom", new Color(0.42f, 0.11f, 0.08f)), Surface.Bare),
            Boot: new Paint(new Color(0.07f, 0.07f, 0.075f), Surface.Bare),
            Metal: new Paint(new Color(0.2f, 0.21f, 0.22f), Surface.Bare),
            Glass: new Paint(new Color(0.07f, 0.1f, 0.13f), Surface.Glass)
        );
    }
}
