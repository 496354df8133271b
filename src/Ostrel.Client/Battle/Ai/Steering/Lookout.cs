using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Keeps a robot off shores and other ships. A path knows neither her turning circle nor what moves, so the lookout sails the wanted
/// course ahead in thought, and if that ends badly takes the closest one that does not.
/// </summary>
internal sealed class Lookout(GameShip ship)
{
    private const float Period = 0.5f,
        ShipMargin = 10,
        ShoreClearance = 8,
        Deep = -2.5f,
        CrashCost = 600;

    /// <summary>In her hardest turn a ship's bow points so many degrees inside her track.</summary>
    private const float FullDrift = 15;

    private const int Legs = 10;

    /// <summary>Courses to try, in degrees from the bow. Starboard comes first, so that two ships meeting head-on pass each other.</summary>
    private static readonly float[] s_turns = [0, 15, -15, 35, -35, 60, -60, 100, -100, 170, -170];

    private readonly List<Track> _traffic = new(24);
    private NavMesh? _waters;
    private Track _own;
    private float _turnRate,
        _legSeconds;
    private float? _evasion;
    private double _nextLookAt;

    /// <summary>The wanted velocity, or one of the same speed on a safer course.</summary>
    public Vector3 Correct(Vector3 wanted)
    {
        double now = ship.Engine.Time.Now;
        if (now >= _nextLookAt)
        {
            // Each ship has her own moment, so that no step carries all of them.
            _nextLookAt = (Math.Floor(now / Period) + 1 + ship.identity.uid % 16 / 16.0) * Period;
            _evasion = wanted == Vector3.Zero ? null : FindEvasion(Angles.YawOf(wanted));
        }
        return _evasion is { } course ? Direction(course) * wanted.Length() : wanted;
    }

    private static Vector3 Direction(float heading) =>
        MathF.SinCos(heading * Angles.ToRadians) is var (sin, cos) ? new Vector3(sin, 0, cos) : default;

    private float? FindEvasion(float course)
    {
        Survey();
        float heading = Angles.YawOf(_own.Keel),
            wanted = Angles.Difference(heading, course),
            least = Danger(heading, wanted);
        if (least == 0)
            return null;
        float? best = null;
        foreach (float turn in s_turns)
        {
            float cost = MathF.Abs(Angles.Difference(turn, wanted)) + (turn < 0 ? 10 : 0);
            // Sticking to the side that she is already evading to stops her from dithering.
            if (_evasion is { } last && turn * Angles.Difference(heading, last) < 0)
                cost += 30;
            if (cost < least && (cost += Danger(heading, turn)) < least)
                (least, best) = (cost, heading + turn);
        }
        return best;
    }

    private void Survey()
    {
        _waters = ship.Engine.Singles.Get<SeaMap>()?.Navigation(ShoreClearance);
        _own = Track.Of(ship);
        _turnRate = ship.maxTurningVelocity * Angles.ToDegrees;
        float horizon = Math.Clamp(100 / MathF.Max(_turnRate, 1), 12, 24);
        _legSeconds = horizon / Legs;
        _traffic.Clear();
        foreach (GameShip other in ship.Battle.GetAllShips())
        {
            // Surface ships pass over what is deep down; a submarine may change her depth at any time.
            if (other == ship || !other.IsLoaded || other.Body.Position.Y < Deep && ship.ShipType != GameShip.GameShipType.Submarine)
                continue;
            var track = Track.Of(other);
            float reach = (ship.Physics.TopSpeed + track.Velocity.Length()) * horizon + ship.ShipLength + other.ShipLength;
            if (Vector3.Distance(track.Centre, _own.Centre) < reach)
                _traffic.Add(track);
        }
    }

    /// <summary>0 for a free course. Trouble costs the more, the sooner it comes and the closer the shave.</summary>
    private float Danger(float heading, float turn)
    {
        float top = ship.Physics.TopSpeed,
            speed = MathF.Max(ship.Physics.ForwardSpeed, top / 2),
            swing = ship.Body.AngularVelocity.Y * Angles.ToDegrees,
            mostChange = _turnRate * _legSeconds / MathF.Max(ship.maxTurnTime, 0.1f) * speed / top,
            danger = 0;
        Vector3 centre = _own.Centre;
        for (int leg = 1; leg <= Legs; leg++)
        {
            float wantedSwing = Math.Clamp(turn / _legSeconds, -_turnRate, _turnRate),
                next = Math.Clamp(wantedSwing, swing - mostChange, swing + mostChange),
                turned = (swing + next) / 2 * _legSeconds;
            float drift = MathF.CopySign(FullDrift * MathF.Sqrt(MathF.Abs(swing) / MathF.Max(_turnRate, 1)), swing);
            centre += Direction(heading + turned / 2 - drift) * (speed * _legSeconds);
            (heading, turn, swing) = (heading + turned, turn - turned, next);
            Vector3 keel = Direction(heading) * (ship.ShipLength / 2);
            danger += (ShoreDanger(centre + keel) + ShipDanger(centre, keel, leg * _legSeconds)) * CrashCost / (2 + leg);
        }
        return danger;
    }

    private float ShoreDanger(Vector3 bow) =>
        _waters is null ? 0 : Math.Clamp((Vector3.Distance(bow, _waters.Nearest(bow)) - 1.5f) / 1.5f, 0, 8);

    private float ShipDanger(Vector3 centre, Vector3 keel, float seconds)
    {
        float danger = 0,
            margin = ShipMargin + ship.ShipLength / 6;
        foreach (Track other in _traffic)
        {
            Vector3 apart = other.Centre + other.Velocity * seconds - centre;
            float gap = MathF.Min(
                MathF.Min(Gap(apart + other.Keel, keel), Gap(apart - other.Keel, keel)),
                MathF.Min(Gap(keel - apart, other.Keel), Gap(-keel - apart, other.Keel))
            );
            // Hulls that lie across each other have no end near the other's keel.
            float closeness = MathF.Max(1 - MathF.Min(gap, apart.Length()) / margin, 0);
            danger += closeness + 4 * closeness * closeness;
        }
        return danger;

        static float Gap(Vector3 point, Vector3 keel) =>
            Vector3.Distance(point, keel * Math.Clamp(Vector3.Dot(point, keel) / keel.LengthSquared(), -1, 1));
    }

    /// <param name="Keel">From the centre to the bow.</param>
    private readonly record struct Track(Vector3 Centre, Vector3 Keel, Vector3 Velocity)
    {
        public static Track Of(GameShip ship) =>
            new(
                ship.Body.Position with
                {
                    Y = 0,
                },
                Direction(Angles.YawOf(ship.Body.Forward)) * (ship.ShipLength / 2),
                ship.Body.Velocity with
                {
                    Y = 0,
                }
            );
    }
}
