using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>
/// A bridge or another superstructure, read from a model sheet: storeys on top of each other, and what stands on them.
/// Widths and lengths in the sheet are for a ship of the sheet's beam and follow the beam of the real one.
/// </summary>
public sealed class Tower(ModelText sheet, HullPaint paint, ShipPlan ship)
{
    private readonly float _scale = ship.Beam / sheet.Number("beam", 30);

    /// <summary>Storeys grow far less than ships do: people stay the same.</summary>
    private readonly float _rise = MathF.Pow(ship.Beam / sheet.Number("beam", 30), 0.35f);

    public float Length { get; } = sheet.Number("length", 12) * ship.Beam / sheet.Number("beam", 30);

    public float Width { get; } = sheet.Number("width", 10) * ship.Beam / sheet.Number("beam", 30);

    /// <summary>Draws the tower at <paramref name="at"/> and returns the top of its mast, or else of its roof.</summary>
    public Vector3 Draw(ShapeBuilder shape, Vector3 at)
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
                top = Tier(shape, roof = line, foot);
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

    private float Tier(ShapeBuilder shape, ModelText t, float bottom)
    {
        float height = t.Number("h", 2.6f) * _rise,
            lip = t.Number("lip", 0.25f);
        float w = t.Number("w", 6) * _scale,
            l = t.Number("l", 6) * _scale;
        Vector2[] plan = Plan(shape, t, w, l);
        float top = bottom + height,
            narrowing = t.Number("narrow", 1);
        using ShapeBuilder.Frame _ = shape.At(new Vector3(t.Number("x") * _scale, 0, t.Number("z") * _scale));
        // However small its storeys are, a tower is what one knows a ship by from afar.
        shape.Walls(plan, bottom, top, paint.House, narrowing);
        shape.Plate(plan, top, paint.SteelDeck, narrowing);
        switch (t.Text("walls"))
        {
            case "windows":
                WallDetails.Windows(
                    shape,
                    plan,
                    bottom + height * 0.5f,
                    bottom + height * 0.8f,
                    paint.Glass,
                    from: t.Number("from", -0.2f) * l
                );
                break;
            case "ports":
                WallDetails.Ports(shape, plan, bottom + height * 0.6f, paint.Glass, paint.House.Shade(0.7f));
                break;
        }
        if (narrowing < 1)
            plan = Outline.Scale(plan, narrowing, narrowing);
        if (lip > 0 && !shape.Detail.IsFar)
        {
            Vector2[] edge = Outline.Grow(plan, lip);
            shape.Prism(edge, top - 0.06f, top + 0.12f, paint.House, paint.SteelDeck, underside: true);
            plan = edge;
        }
        if (t.Has("wall"))
            Bulwark(shape, plan, top + 0.12f, t.Number("wall", 1.1f));
        else if (t.Has("rail"))
            WallDetails.Rail(shape, plan, top + 0.12f, paint.House);
        return lip > 0 ? top + 0.12f : top;
    }

    /// <summary>Plates around an open platform instead of a railing.</summary>
    private void Bulwark(ShapeBuilder shape, Vector2[] plan, float bottom, float height)
    {
        if (shape.Detail.IsFar)
            return;
        shape.Walls(plan, bottom, bottom + height, paint.House);
        Vector2[] inside = Outline.Grow(plan, -0.12f);
        Array.Reverse(inside);
        shape.Walls(inside, bottom, bottom + height, paint.House.Shade(0.85f));
    }

    private static Vector2[] Plan(ShapeBuilder shape, ModelText t, float w, float l)
    {
        int sides = shape.Detail.Pick(10, 5, 2);
        return t.Text("shape", "box") switch
        {
            "round" => Outline.Round(w, l, t.Number("front", 0.4f) * w, t.Number("back") * w, sides),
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
                        WallDetails.Rail(shape, plan, 0.12f, paint.House);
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
