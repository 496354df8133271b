/*
 * Works out the fixed parts of a freighter from her plan and style, then puts them into a
 * ShapeBuilder on each Draw. The constructor makes the hull lines first, since house, holds and
 * masts take their heights from them, and blocks the deck under house and holds for later
 * fittings. Draw goes from hull to house, holds and derricks, and adds the small deck details when
 * near. Z runs forward from the middle of the ship and heights are the ship's own.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>A merchant ship without weapons: holds with derricks before and behind the house that carries bridge and funnel.</summary>
public sealed class FreighterBody : IShipBody
{
    /// <summary>The middles of the holds, in parts of the ship's length from her middle.</summary>
    private static readonly float[] s_holds = [0.33f, 0.19f, -0.2f, -0.34f];

    private static readonly Paint s_canvas = new(new Color(0.33f, 0.34f, 0.27f)),
        s_crates = new(new Color(0.5f, 0.37f, 0.22f), Surface.Planks);

    private readonly HullPaint _paint;
    private readonly FunnelStyle _funnel;
    private readonly Tower _bridge;
    private readonly House _house;
    /// <summary>
    /// Filled in the constructor. Draw makes a new DeckSpace from it each time for HullDetails to
    /// work with.
    /// </summary>
    private readonly DeckSpace _space = new();

    public FreighterBody(ShipPlan plan, ShipStyle style)
    {
        (_paint, _funnel) = (style.Paint, style.Funnel);
        Lines = new HullLines(style.Form, plan.Length, plan.Beam, plan.Draught);
        // A style without a bridge stops the ship from being made, with her name in the message.
        _bridge = new Tower(style.Bridge ?? throw new FormatException($"{plan.Name} needs a bridge for her house"), _paint, plan);
        float deck = Lines.DeckAt(0);
        // The foot lies 0.3 below the deck amidships, so that no gap opens under the walls where
        // the deck curves.
        _house = new House(plan.Length * -0.11f, plan.Length * 0.1f, plan.Beam * 0.84f, deck - 0.3f, deck + 2.6f);
        _space.Block(_house, deck);
        foreach (float hold in s_holds)
            _space.Block(OnDeck(hold), plan.Beam * 0.36f);
    }

    public HullLines Lines { get; }

    public IReadOnlyList<Mount> Mounts => [];

    /// <summary>
    /// One post on the middle line, 2 above the roof and 2 in from the house's after end.
    /// </summary>
    public IReadOnlyList<Vector3> FlakPosts => [new(0, _house.Top + 2, _house.From + 2)];

    public void Draw(ShapeBuilder shape)
    {
        new HullBuilder(shape, Lines, _paint).Build();
        DrawHouse(shape);
        // Numbers 1 and 3 are loaded, the holds at 0.19 and -0.34.
        foreach ((int number, float hold) in s_holds.Index())
            Hold(shape, OnDeck(hold), isLoaded: number % 2 == 1);
        // The mast stands halfway between its two holds, here at 0.26 of the length and for the
        // after pair at -0.27.
        Derricks(shape, OnDeck((s_holds[0] + s_holds[1]) / 2));
        Derricks(shape, OnDeck((s_holds[2] + s_holds[3]) / 2));
        if (shape.Detail.IsNear)
            new HullDetails(shape, Lines, _paint).Draw(Mounts, new DeckSpace(_space));
    }

    /// <summary>
    /// Turns a part of the length into a point on deck: 0.19 on a ship of 100 is 19 ahead of her
    /// middle, at the deck's height there.
    /// </summary>
    private Vector3 OnDeck(float part) => new(0, Lines.DeckAt(part * Lines.Length), part * Lines.Length);

    private void DrawHouse(ShapeBuilder shape)
    {
        // Inside this frame the plan lies around the house's own middle while heights stay the
        // ship's. The bridge and funnel below are placed in ship coordinates, so the frame has to
        // end first.
        using (shape.At(new Vector3(0, 0, _house.Middle)))
        {
            Vector2[] plan = Outline.Round(_house.Width, _house.Length, 1.5f, 0.5f, shape.Detail.Pick(5, 3, 2));
            shape.Prism(plan, _house.Foot, _house.Top, _paint.House, _paint.SteelDeck);
            // The floor is the same all around, 2.5 below the roof, so no door or locker is
            // dropped for want of one.
            WallDetails.Storey(shape, _paint, plan, _ => _house.Top - 2.5f, _house.Foot, _house.Top);
            WallDetails.RailAround(shape, plan, _house.Top, _paint.House);
        }
        float at = _house.To - _bridge.Length * 0.6f;
        // The roof as seen from the tower's foot: with the house's middle at 0 and the tower at 5,
        // its corners move back by 5.
        Vector2[] roof = [.. Outline.Rectangle(_house.Width, _house.Length).Select(p => p + new Vector2(0, _house.Middle - at))];
        _bridge.Draw(shape, new Vector3(0, _house.Top - 0.05f, at), new Tower.Floor(roof, _paint.SteelDeck));
        var funnel = new Vector3(0, _house.Top - 0.2f, _house.From + (_house.Length * 0.32f));
        float width = Lines.Beam * _funnel.Width;
        Funnels.Draw(shape, _paint, _funnel, funnel, Lines.Beam * _funnel.Height, width);
        if (shape.Detail.IsFar)
            return;
        // The boats take height and place along the ship from the funnel, and hang 1 inside the
        // house's sides.
        for (int side = -1; side <= 1; side += 2)
            DeckGear.BoatInDavits(shape, _paint, funnel with { X = side * ((_house.Width / 2) - 1) }, 7, side);
    }

    private void Hold(ShapeBuilder shape, Vector3 at, bool isLoaded)
    {
        (float width, float length) = (Lines.Beam * 0.42f, Lines.Length * 0.085f);
        shape.Box(at, new(width, 1.1f, length), _paint.House.Shade(0.6f), s_canvas);
        if (!isLoaded)
            return;
        // Both piles start at 1.1, the top of the hatch. Their middles are 0.44 of the hold's
        // length apart, which leaves a gap of 0.06 between them.
        shape.Box(at + new Vector3(width * 0.1f, 1.1f, length * 0.2f), new(width * 0.7f, 2.2f, length * 0.4f), s_crates);
        shape.Box(at + new Vector3(-width * 0.12f, 1.1f, -length * 0.24f), new(width * 0.6f, 1.5f, length * 0.36f), s_crates.Shade(0.8f));
    }

    /// <summary>A mast with a boom over each corner of the holds before and behind it.</summary>
    private void Derricks(ShapeBuilder shape, Vector3 foot)
    {
        (float height, float reach) = (Lines.Beam * 0.95f, Lines.Length * 0.085f);
        Masts.Pole(shape, _paint, foot, height * 1.25f, rake: 0, yards: 1);
        if (shape.Detail.IsFar)
            return;
        Vector3 top = foot + new Vector3(0, height, 0);
        for (int side = -1; side <= 1; side += 2)
        for (int end = -1; end <= 1; end += 2)
        {
            // Booms start near the mast and end 0.085 of the length away, a little past the middle
            // of the hold, which is 0.07 away. Sideways they reach 0.2 of the beam, just inside
            // the hatch's edge at 0.21.
            Vector3 heel = foot + new Vector3(side * 0.7f, 2.4f, end * 0.5f),
                tip = foot + new Vector3(side * Lines.Beam * 0.2f, height * 0.72f, end * reach);
            shape.Tube(heel, tip, 0.2f, _paint.House, 6, 0.12f);
            shape.Line(tip, top, 0.05f, _paint.Metal);
        }
    }
}
