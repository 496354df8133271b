using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A smoke screen that a ship lays along her way. It hides her side's ships while they hold fire and no enemy is close.</summary>
public sealed class BattleSmoke : Component
{
    /// <summary>How far from the way the smoke hides a ship.</summary>
    public const float SHIP_DISTANCE = 15;

    /// <summary>The smoke's opacity while the player is in it, and otherwise.</summary>
    public const float MIN_ALPHA = 0.03f,
        MAX_ALPHA = 0.31f;

    private const float FadeSeconds = 20;

    private readonly List<Vector3> _way = [];

    private readonly HashSet<GameShip> _inside = [];
    private GameShip _owner = null!;
    private float _secondsLeft,
        _alpha = MAX_ALPHA;
    private bool _isOver;

    public Particles particleSystem = null!;

    /// <summary>The smoke floats at her stern, where it hides neither her nor the player's view.</summary>
    public Node jet = null!;

    public static BattleSmoke? Show(GameShip ship)
    {
        if (ship.Engine.Assets.Template("FX/prefabs/fx_smoke_01")?.Spawn().Get<BattleSmoke>() is not { } smoke)
            return null;
        (smoke.Node.Position, smoke._owner) = (ship.Node.Position, ship);
        return smoke;
    }

    public void StartRecord(float duration)
    {
        Schedule(DestoryBattleSmlke, after: duration);
        Schedule(CheckDistances, after: 0, every: 0.1);
        Run(Record(duration));
    }

    /// <summary>Ends the concealment at once; what smoke there is drifts away.</summary>
    public void DestoryBattleSmlke()
    {
        if (_isOver)
            return;
        (_isOver, _secondsLeft) = (true, 0);
        UnscheduleAll();
        foreach (GameShip ship in _inside)
            ship.SmokeScreens--;
        Node.StopEffects();
        Node.Destroy(FadeSeconds);
    }

    protected override void OnFrame()
    {
        if (_secondsLeft > 0 && _owner.Exists())
        {
            Node.Position = _owner.Node.Position with { Y = 0 };
            jet.Position = _owner.Node.Position + _owner.Node.Forward * (_owner.ShipLength * -0.46f) + Vector3.UnitY * 0.6f;
        }
        // Smoke that hides nobody any more must not look as if it did.
        Color color = particleSystem.StartColor;
        particleSystem.StartColor = color.WithAlpha(float.Lerp(color.A, _isOver ? 0 : _alpha, Engine.Time.Delta * (_isOver ? 0.3f : 3)));
    }

    private IEnumerable<Wait> Record(float seconds)
    {
        while (seconds > 0 && !_isOver)
        {
            _way.Add(Node.Position);
            yield return Wait.Seconds(1);
            _secondsLeft = _isOver ? 0 : --seconds;
        }
    }

    private void CheckDistances()
    {
        foreach (GameShip ship in _owner.Battle.GetAllShips())
        {
            if (ship.isSunk || ship.IsEnemyOf(_owner))
                continue;
            bool isInside = Covers(ship.Node.Position);
            if (isInside ? _inside.Add(ship) : _inside.Remove(ship))
                ship.SmokeScreens += isInside ? 1 : -1;
            if (ship.IsLocalPlayer)
                _alpha = isInside ? MIN_ALPHA : MAX_ALPHA;
            if (isInside)
                ship.IsFoundInSmoke = ship.isAttacking || IsEnemyNear(ship);
        }
    }

    private bool Covers(Vector3 position)
    {
        foreach (Vector3 point in _way)
            if (Vector3.Distance(point, position) < SHIP_DISTANCE)
                return true;
        return false;
    }

    private static bool IsEnemyNear(GameShip ship)
    {
        float near = GameUtil.GetGameLengthByWorldLength(1);
        foreach (GameShip other in ship.Battle.GetAllShips())
            if (!other.isSunk && other.IsEnemyOf(ship) && Vector3.Distance(other.Node.Position, ship.Node.Position) < near)
                return true;
        return false;
    }
}
