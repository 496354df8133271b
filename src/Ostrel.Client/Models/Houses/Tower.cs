using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>
/// A bridge or another superstructure, read from a model sheet: storeys on top of each other, and what stands on them.
/// Widths and lengths in the sheet are for a ship of the sheet's beam and follow the beam of the real one.
/// </summary>
public sealed class Tower(ModelText sheet, HullPaint paint, ShipPlan ship)
{
    /// <summary>A deck or a roof that a storey stands on.</summary>
    public readonly record struct Floor(Vector2[] Plan, Paint Paint);

    /// <summary>Paint on edges is worn bright.</summary>
    private const float EdgeShine = 1.2f;

    private readonly float _scale = ship.Beam / sheet.Number("beam", 30);

    /// <summary>Storeys grow far less than ships do: people stay the same.</summary>
    private readonly float _rise = MathF.Pow(ship.Beam / sheet.Number("beam", 30), 0.35f);

    public float Length { get; } = sheet.Number("length", 12) * ship.Beam / sheet.Number("beam", 30);

    public float Width { get; } = sheet.Number("width", 10) * ship.Beam / sheet.Number("beam", 30);

    /// <summary>Draws the tower at <paramref name="at"/> and returns the top of its mast, or else of its roof.</summary>
    /// <param name="below">As seen from the tower's foot.</param>
    public Vector3 Draw(ShapeBuilder shape, Vector3 at, Floor below)
    {
        using ShapeBuilder.Frame _ = shape.At(at);
        float top = 0;
        Vector3 tip = Vector3.Zero;
        ModelText? roof = null;
        foreach (ModelText line in sheet.Lines)
        {
            if (!line.HoldsFor(ship.EquipmentYear, ship.Fit))
                continue;
            float foot = top + line.Number("up") * _rise;
            if (line.Word == "tier")
                (top, below) = Tier(shape, roof = line, foot, below);
            else
                Fit(shape, line, foot);
            if (line.Word is not ("pole" or "tripod" or "lattice" or "cage"))
                continue;
            if (roof is not null && MathF.Abs(line.Number("z") - roof.Number("z")) > roof.Number("l", 6) / 2)
                throw new FormatException($"{line.Place}: the {line.Word} stands beside the tier before it");
            tip = Top(line, top);
        }
        if (tip.Y < top)
            tip = new Vector3(0, top, 0);
        else if (shape.Detail.IsFar)
            shape.Line(tip with { Y = 0 }, tip, shape.Detail.Thinnest, paint.House);
        return at + tip;
    }

    private Vector3 Top(ModelText mast, float floor)
    {
        float height = mast.Number("h", 3) * _rise;
        return new Vector3(
            0,
            floor + mast.Number("up") * _rise + height * 0.97f,
            mast.Number("z") * _scale - height * mast.Number("rake", 0.03f)
        );
    }

    private (float Top, Floor Roof) Tier(ShapeBuilder shape, ModelText t, float bottom, Floor below)
    {
        float height = t.Number("h", 2.6f) * _rise,
            lip = t.Number("lip", 0.25f);
        float w = t.Number("w", 6) * _scale,
            l = t.Number("l", 6) * _scale;
        Vector2[] plan = Plan(shape, t, w, l);
        float top = bottom + height,
            narrowing = t.Number("narrow", 1);
        Vector2 at = new Vector2(t.Number("x"), t.Number("z")) * _scale;
        using ShapeBuilder.Frame _ = shape.At(new Vector3(at.X, 0, at.Y));
        // However small its storeys are, a tower is what one knows a ship by from afar.
        shape.Walls(plan, bottom, top, paint.House, narrowing, eaves: lip > 0);
        shape.Plate(plan, top, paint.SteelDeck, narrowing);
        float? floor(Vector2 p) => Outline.Contains(below.Plan, p + at) ? bottom : null;
        shape.ShadeFloor(plan, floor, below.Paint);
        bool hasWindows = t.Text("walls") == "windows";
        float from = hasWindows ? t.Number("from", -0.2f) * l : 1e9f;
        if (hasWindows)
            WallDetails.Windows(shape, plan, bottom + height * 0.5f, bottom + height * 0.8f, paint, from);
        // Nothing opens in the wall of a ship that dives.
        if (ship.Class != ShipClass.Submarine)
        {
            if (narrowing == 1)
                WallDetails.Storey(shape, paint, plan, floor, bottom, top, before: from);
            else
                Flights(shape, plan, bottom, top, narrowing);
        }
        if (narrowing < 1)
            plan = Outline.Scale(plan, narrowing, narrowing);
        float roof = lip > 0 ? top + 0.12f : top;
        if (lip > 0 && !shape.Detail.IsFar)
        {
            WallDetails.Knees(shape, plan, top - 0.06f, lip, paint.House);
            plan = Outline.Grow(plan, lip);
            shape.Prism(plan, top - 0.06f, roof, paint.House.Shade(EdgeShine), paint.SteelDeck, underside: true);
        }
        if (t.Has("wall"))
            Bulwark(shape, plan, top + 0.12f, t.Number("wall", 1.1f));
        else if (t.Has("rail"))
            WallDetails.RailAround(shape, plan, top + 0.12f, paint.House);
        if (shape.Detail.IsNear && (t.Has("wall") || t.Has("rail")))
            PlatformGear.Draw(shape, paint, plan, roof, t.Has("wall"), Taken(t, at));
        return (roof, new Floor([.. plan.Select(p => p + at)], paint.SteelDeck));
    }

    /// <summary>Portholes of the decks within a tall tier that grows narrower towards its top, and a ladder up its back.</summary>
    private void Flights(ShapeBuilder shape, Vector2[] plan, float bottom, float top, float narrowing)
    {
        int decks = Math.Max(1, (int)((top - bottom) / 2.5f));
        float deck = (top - bottom) / decks;
        for (int i = 0; i < decks; i++)
        {
            float scale = 1 + (narrowing - 1) * (i + 0.62f) / decks;
            WallDetails.Storey(shape, paint, Outline.Scale(plan, scale, scale), _ => null, bottom + i * deck, bottom + (i + 1) * deck);
        }
        float back = plan.Min(p => p.Y);
        WallDetails.Ladder(shape, paint, new(0, bottom, back - 0.15f), Vector3.UnitX, top - bottom, back * (narrowing - 1));
    }

    /// <summary>What the sheet puts on the roof of a tier, as seen from the tier's middle.</summary>
    private DeckSpace Taken(ModelText tier, Vector2 middle)
    {
        var space = new DeckSpace();
        foreach (
            ModelText t in sheet.Lines.SkipWhile(line => line != tier).Skip(1).Where(line => line.HoldsFor(ship.EquipmentYear, ship.Fit))
        )
        {
            float x = t.Number("x") * _scale,
                z = t.Number("z") * _scale - middle.Y,
                half = t.Number("l", 3) * _scale / 2;
            if (t.Word == "tier")
            {
                space.Block(new House(z - half, z + half, t.Number("w", 6) * _scale, 0, 0), 0);
                break;
            }
            float radius = t.Word switch
            {
                "gun" => t.Number("tub", 2) + 0.2f,
                "light" => 0.9f,
                "tripod" => 0.6f,
                _ when t.Number("up") > 2 => 0,
                _ => t.Number("w", 1) * _scale * 0.6f,
            };
            space.Block(new Vector3(x - middle.X, 0, z), radius);
            space.Block(new Vector3(-x - middle.X, 0, z), radius);
            float spread = t.Number("spread") * _scale;
            for (int side = -1; side <= 1 && t.Word == "tripod"; side += 2)
                space.Block(new Vector3(side * spread, 0, z + spread * (t.Has("forward") ? 1.35f : -1.35f)), 0.5f);
        }
        return space;
    }

    /// <summary>Plates around an open platform instead of a railing. Their upper edge turns outwards and throws the wind over the crew.</summary>
    private void Bulwark(ShapeBuilder shape, Vector2[] plan, float bottom, float height)
    {
        if (shape.Detail.IsFar)
            return;
        float top = bottom + height;
        shape.Walls(plan, bottom, top, paint.House);
        Vector2[] inside = Outline.Grow(plan, -0.12f);
        Vector3[] inner = Outline.Raise(inside, top);
        Array.Reverse(inside);
        shape.Walls(inside, bottom, top, paint.House.Shade(0.8f));
        if (!shape.Detail.IsNear)
            return;
        Vector3[] outer = Outline.Raise(Outline.Grow(plan, 0.12f), top);
        shape.Ring(Outline.Raise(plan, top - 0.16f), outer, paint.House);
        shape.Ring(outer, inner, paint.House.Shade(EdgeShine));
    }

    private static Vector2[] Plan(ShapeBuilder shape, ModelText t, float w, float l)
    {
        int sides = shape.Detail.Pick(8, 4, 2);
        return t.Text("shape", "box") switch
        {
            "round" => Outline.Round(w, l, t.Number("front", 0.4f) * w, t.Number("back") * w, sides, Outline.PlatedRoundness),
            "drum" => Outline.Circle(w / 2, shape.Detail.Sides(16)),
            "cut" => Outline.Cut(w, l, t.Number("front", 0.25f) * w, t.Number("back") * w),
            "box" => Outline.Rectangle(w, l),
            string other => throw new FormatException($"{t.Place}: no such shape: {other}"),
        };
    }

    private void Fit(ShapeBuilder shape, ModelText t, float y)
    {
        float x = t.Number("x") * _scale,
            z = t.Number("z") * _scale;
        for (int side = x == 0 ? 1 : -1; side <= 1; side += 2)
            Fit(shape, t, new Vector3(side * x, y, z), side);
    }

    private void Fit(ShapeBuilder shape, ModelText t, Vector3 at, int side)
    {
        float w = t.Number("w", 3) * _scale,
            h = t.Number("h", 3) * _rise;
        float yaw = t.Number("yaw") * side;
        switch (t.Word)
        {
            case "platform":
                using (shape.At(at))
                {
                    Vector2[] plan = Plan(shape, t, w, t.Number("l", 3) * _scale);
                    shape.Prism(plan, -0.12f, 0.12f, paint.House, paint.SteelDeck, underside: true);
                    if (t.Has("wall"))
                        Bulwark(shape, plan, 0.12f, t.Number("wall", 1.1f));
                    else
                        WallDetails.RailAround(shape, plan, 0.12f, paint.House);
                }
                break;
            case "block":
                var plinth = new Vector2(w, t.Number("l", 3) * _scale);
                shape.Block(at, plinth, plinth * t.Number("narrow", 1), h, 0, paint.House);
                break;
            case "leg":
                shape.Tube(
                    at,
                    new Vector3(t.Number("toX") * _scale * side, at.Y + h, t.Number("toZ") * _scale),
                    w / 2,
                    paint.House,
                    8,
                    w * 0.42f
                );
                break;
            case "director":
                Sensors.Director(
                    shape,
                    paint,
                    at,
                    w,
                    h,
                    t.Number("arms") * _scale,
                    t.Has("round"),
                    t.Has("radar") && ship.EquipmentYear >= t.Number("radar", 1941),
                    yaw
                );
                break;
            case "radar":
                Sensors.Mattress(shape, paint, at, w, h);
                break;
            case "bowl":
                Sensors.Bowl(shape, paint, at, w, h);
                break;
            case "radome":
                Sensors.Radome(shape, paint, at, w / 2);
                break;
            case "dish":
                Sensors.Dish(shape, paint, at, w / 2);
                break;
            case "light":
                Sensors.Searchlight(shape, paint, at, yaw + (side > 0 ? 70 : -70));
                break;
            case "gun":
                int barrels = (int)t.Number("barrels", 2);
                if (barrels == 1)
                    LightGuns.Single(shape, paint, at, yaw);
                else
                    LightGuns.Multiple(shape, paint, at, yaw, barrels, t.Number("tub", 2));
                break;
            case "pole":
                Masts.Pole(shape, paint, at, h, t.Number("rake", 0.04f), (int)t.Number("yards", 2));
                break;
            case "tripod":
                Masts.Tripod(shape, paint, at, h, t.Number("spread", 2) * _scale, t.Number("rake", 0.02f), t.Has("forward"));
                break;
            case "lattice":
                Masts.Lattice(shape, paint, at, h, w);
                break;
            case "cage":
                Masts.Cage(shape, paint, at, h, w / 2);
                break;
            default:
                throw new FormatException($"{t.Place}: nothing is called {t.Word}");
        }
    }
}
