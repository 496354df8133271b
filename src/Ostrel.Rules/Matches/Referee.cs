namespace Ostrel.Rules.Matches;

/// <param name="Winner">The side that won; 0 for a draw.</param>
public readonly record struct Verdict(long Winner, bool IsByCapture = false);

/// <summary>
/// Scores a match between the sides 1 and 2 and decides who has won. It has no clock: the server and a client's skirmish report what
/// happens and call <see cref="Advance"/> a few times a second.
/// </summary>
public sealed class Referee
{
    private const int MostCapturers = 3;

    private readonly MatchRules _rules;
    private readonly Circle[] _circles;
    private readonly Dictionary<long, Ship> _ships;
    private readonly double[] _scores;
    private bool _isChanged = true;

    /// <param name="ships">The player id and side of every ship.</param>
    public Referee(MatchRules rules, IEnumerable<(long PlayerId, long Side)> ships)
    {
        _rules = rules;
        _circles = [.. rules.Circles.Select(rule => new Circle(rule) { Owner = rule.InitOwner })];
        _ships = ships.ToDictionary(ship => ship.PlayerId, ship => new Ship(ship.Side));
        _scores = [0, rules.InitScore, rules.InitScore];
    }

    /// <summary>Null while the match goes on.</summary>
    public Verdict? Verdict
    {
        get
        {
            if ((Wiped(1), Wiped(2)) is var (first, second) && (first || second))
                return new(first == second ? 0 : (first ? 2 : 1));
            if (_rules.HasFlags && _circles[0].Owner == _circles[1].Owner)
                return new(_circles[0].Owner, IsByCapture: true);
            if (_rules.TotalScore > 0 && Math.Max(Score(1), Score(2)) >= _rules.TotalScore)
                return new(Leader(Score(1) - Score(2)), IsByCapture: true);
            return null;
        }
    }

    /// <summary>The verdict if the match ended now.</summary>
    public Verdict Standing
    {
        get
        {
            (long byScore, long byShips) = (Leader(Score(1) - Score(2)), Leader(Afloat(1) - Afloat(2)));
            return Verdict ?? (byScore != 0 && (_rules.IsScoreFirst || byShips == 0) ? new(byScore, IsByCapture: true) : new(byShips));
        }
    }

    public int Score(long side) => (int)_scores[side];

    public int Afloat(long side)
    {
        int count = 0;
        foreach (Ship ship in _ships.Values)
            count += ship.Side == side && !ship.IsSunk ? 1 : 0;
        return count;
    }

    /// <summary>How many circles the player helped to take.</summary>
    public int Captures(long playerId) => _ships[playerId].Captures;

    /// <summary>A ship is in one circle at most. An unknown number is open water.</summary>
    public void Enter(long playerId, int number)
    {
        if (_ships.GetValueOrDefault(playerId) is { IsSunk: false } ship)
            ship.Circle = Array.Find(_circles, circle => circle.Rule.Number == number);
    }

    public void Exit(long playerId) => _ships.GetValueOrDefault(playerId)?.Circle = null;

    public void Sink(long playerId)
    {
        if (_ships.GetValueOrDefault(playerId) is not { IsSunk: false } ship)
            return;
        (ship.IsSunk, ship.Circle) = (true, null);
        AddScore(ship.Side, -_rules.LossScore);
        AddScore(Other(ship.Side), _rules.SinkScore);
        _isChanged = true;
    }

    /// <returns>Whether something changed that a display cannot work out from the last <see cref="Describe"/>.</returns>
    public bool Advance(double seconds)
    {
        foreach (Circle circle in _circles)
        {
            AddScore(circle.Owner, ScoreRate(circle) * seconds);
            circle.Points += circle.Rate * seconds;
            if (circle.Points >= circle.Rule.TotalPoint)
                Capture(circle);
            Contest(circle);
        }
        bool changed = _isChanged;
        _isChanged = false;
        return changed;
    }

    public BattleCapture Describe(long now)
    {
        var state = new BattleCapture();
        for (long side = 1; side <= 2; side++)
            state.Score.Add(
                new AllianceScore
                {
                    Alliance = side,
                    Score = Score(side),
                    Increment = _circles.Where(circle => circle.Owner == side).Sum(ScoreRate),
                    UpdateAt = now,
                }
            );
        foreach (Circle circle in _circles)
            state.Area.Add(
                new CaptureArea
                {
                    Number = circle.Rule.Number,
                    OWnerAlliance = circle.Owner,
                    CaptureingAlliance = circle.Taker,
                    Point = (int)circle.Points,
                    Increment = circle.Rate,
                    At = now,
                    TotalPoint = circle.Rule.TotalPoint,
                }
            );
        return state;
    }

    private static long Other(long side) => 3 - side;

    private static long Leader(int lead) => lead == 0 ? 0 : (lead > 0 ? 1 : 2);

    /// <summary>A circle earns nothing while an enemy is taking it.</summary>
    private static int ScoreRate(Circle circle) => circle.Taker == 0 ? circle.Rule.ScorePerSecond : 0;

    /// <summary>A side without any ship, as in target practice, is not beaten.</summary>
    private bool Wiped(long side) => Afloat(side) == 0 && _ships.Values.Any(ship => ship.Side == side);

    private void AddScore(long side, double score) =>
        _scores[side] = Math.Clamp(_scores[side] + score, 0, _rules.TotalScore > 0 ? _rules.TotalScore : int.MaxValue);

    private void Capture(Circle circle)
    {
        (circle.Owner, circle.Points, circle.IsSpent) = (circle.Taker, 0, circle.Rule.IsDisposable);
        AddScore(circle.Owner, circle.Rule.CapturingScore);
        foreach (Ship ship in _ships.Values)
            ship.Captures += ship.Circle == circle && ship.Side == circle.Owner ? 1 : 0;
    }

    /// <summary>An enemy in the circle pauses a capture; it starts again from nothing once the takers are gone.</summary>
    private void Contest(Circle circle)
    {
        Span<int> inside = [0, 0, 0];
        foreach (Ship ship in _ships.Values)
            inside[(int)ship.Side] += ship.Circle == circle ? 1 : 0;

        long alone = Leader(Math.Sign(inside[1]) - Math.Sign(inside[2]));
        long taker = alone != 0 || inside[1] == 0 ? alone : circle.Taker;
        if (taker == circle.Owner || circle.IsSpent)
            taker = 0;
        float rate = taker == 0 || alone == 0 ? 0 : _rules.CaptureRate * (1 + Math.Min(inside[(int)taker], MostCapturers)) / 2f;

        _isChanged |= (taker, rate) != (circle.Taker, circle.Rate);
        if (taker != circle.Taker)
            circle.Points = 0;
        (circle.Taker, circle.Rate) = (taker, rate);
    }

    private sealed class Circle(CircleRule rule)
    {
        public CircleRule Rule { get; } = rule;
        public long Owner { get; set; }
        public long Taker { get; set; }
        public double Points { get; set; }
        public float Rate { get; set; }
        public bool IsSpent { get; set; }
    }

    private sealed class Ship(long side)
    {
        public long Side { get; } = side;
        public Circle? Circle { get; set; }
        public bool IsSunk { get; set; }
        public int Captures { get; set; }
    }
}
