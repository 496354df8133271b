using System.Numerics;

namespace Keel;

/// <summary>
/// Marks a hull for the sea: foam along its sides, a bow wave, and behind it the wake of the way it came. It follows its
/// node, so that nothing else has to tell it how the ship moves.
/// </summary>
public sealed class Wake : Component, IListed
{
    private const int MaxPoints = 48;

    private readonly TrackPoint[] _track = new TrackPoint[MaxPoints];
    private int _count;
    private Vector3 _lastPosition;

    /// <summary>At the waterline, in units of the scene.</summary>
    public float Length { get; set; } = 25;

    public float Beam { get; set; } = 3;

    /// <summary>The water keeps the wake for so many seconds.</summary>
    public float Lasting { get; set; } = 26;

    /// <summary>Speed ahead in units a second, smoothed.</summary>
    public float Speed { get; private set; }

    int IListed.ListedAt { get; set; }

    /// <summary>Where the middle of the hull was, the newest first.</summary>
    internal ReadOnlySpan<TrackPoint> Track => _track.AsSpan(0, _count);

    internal readonly record struct TrackPoint(Vector2 Place, Vector2 Ahead, double Time, float Speed, float Way);

    internal float AgeOf(in TrackPoint point) => (float)(Engine.Time.Now - point.Time) / Lasting;

    /// <summary>The point where the hull is now.</summary>
    internal TrackPoint Here
    {
        get
        {
            Vector3 place = Node.Position,
                ahead = Node.Forward;
            var flat = new Vector2(ahead.X, ahead.Z);
            float way = _count == 0 ? 0 : _track[0].Way + Vector2.Distance(_track[0].Place, new Vector2(place.X, place.Z));
            return new TrackPoint(new Vector2(place.X, place.Z), flat / MathF.Max(flat.Length(), 1e-4f), Engine.Time.Now, Speed, way);
        }
    }

    protected override void OnShown()
    {
        Engine.Graphics.Wakes.Add(this);
        _lastPosition = Node.Position;
        _count = 0;
        Speed = 0;
    }

    protected override void OnHidden() => Engine.Graphics.Wakes.Remove(this);

    protected override void OnLateFrame()
    {
        float passed = Engine.Time.Delta;
        if (passed <= 0)
            return;
        Vector3 place = Node.Position,
            moved = place - _lastPosition;
        _lastPosition = place;
        if (moved.LengthSquared() > Length * Length)
        {
            // Put somewhere else, not sailed there.
            _count = 0;
            return;
        }
        Speed += (Vector3.Dot(moved, Node.Forward) / passed - Speed) * MathF.Min(passed * 3, 1);
        while (_count > 0 && AgeOf(_track[_count - 1]) > 1)
            _count--;
        TrackPoint here = Here;
        if (_count > 0 && here.Way - _track[0].Way < Length * 0.12f)
            return;
        if (_count == 0 && MathF.Abs(Speed) < 0.05f)
            return;
        if (_count == MaxPoints)
            _count--;
        Array.Copy(_track, 0, _track, 1, _count);
        _track[0] = here;
        _count++;
    }
}
