using System.Numerics;

namespace Ostrel.Client.Ships.Models.Layout;

/// <summary>What stands where, so that nothing stands in something else. Things on different decks don't meet.</summary>
public sealed class DeckSpace
{
    private readonly List<(Vector3 At, float Radius)> _taken = [];

    public DeckSpace() { }

    public DeckSpace(DeckSpace other) => _taken.AddRange(other._taken);

    public void Block(Vector3 at, float radius) => _taken.Add((at, radius));

    /// <summary>Takes a round place when it is free.</summary>
    public bool Take(Vector3 at, float radius)
    {
        foreach ((Vector3 other, float reach) in _taken)
        {
            if (MathF.Abs(other.Y - at.Y) > 2) continue;
            float x = other.X - at.X, z = other.Z - at.Z, apart = reach + radius;
            if (x * x + z * z < apart * apart) return false;
        }
        _taken.Add((at, radius));
        return true;
    }
}
