using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>What stands where, so that nothing stands in something else. Things on different decks don't meet.</summary>
public sealed class DeckSpace
{
    private readonly List<Area> _taken = [];

    public DeckSpace() { }

    public DeckSpace(DeckSpace other) => _taken.AddRange(other._taken);

    /// <summary>A rectangle with a margin around it; a circle is a rectangle without size.</summary>
    private readonly record struct Area(Vector3 At, Vector2 Half, float Margin);

    public void Block(Vector3 at, float radius) => _taken.Add(new Area(at, Vector2.Zero, radius));

    public void Block(House house, float floor) =>
        _taken.Add(new Area(new Vector3(0, floor, house.Middle), new Vector2(house.Width, house.Length) / 2, 0));

    /// <summary>Takes a round place when it is free.</summary>
    public bool Take(Vector3 at, float radius)
    {
        foreach (Area area in _taken)
        {
            if (MathF.Abs(area.At.Y - at.Y) > 2)
                continue;
            float x = MathF.Max(MathF.Abs(area.At.X - at.X) - area.Half.X, 0),
                z = MathF.Max(MathF.Abs(area.At.Z - at.Z) - area.Half.Y, 0);
            float apart = area.Margin + radius;
            if (x * x + z * z < apart * apart)
                return false;
        }
        Block(at, radius);
        return true;
    }
}
