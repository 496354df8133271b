/*
 * Picks the enemy that a robot ship aims at and shares it with other tasks through target.
 * ScanTargetNew draws by lot and keeps the result between scans, while ScanTarget searches anew on
 * each call and takes the nearest. Both pass their choice to Ship.AimAt, even when it is null, and
 * hold only if there is a target. ScanTargetNew also sets the ship's speed.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Draws a target among the spotted enemies in range. Favoured classes and near ships have more lots.</summary>
public sealed class ScanTargetNew : ShipCondition
{
    /// <summary>Ticks fall on frames, so one may come a little early.</summary>
    private const float EarlyTick = 0.25f;

    public Shared<Node> target = new();
    public Shared<int> duration = new();

    /// <summary>An enemy within so many kilometres has ten times the lots.</summary>
    public float cRange;

    private readonly List<(GameShip Ship, int Lots)> _candidates = new(12);
    private int[] _weights = [];

    /// <summary>
    /// Weights are looked up once, for this ship's class against each other class. Draw indexes
    /// them by the enum's number, so the enum values must run from 0 without gaps or duplicates.
    /// </summary>
    protected override void OnSetUp() =>
        _weights = [
            .. Enum.GetValues<GameShip.GameShipType>()
                .Select(type => GameUtil.GetPvpAISelectTargetPorbability(NameOf(Ship.ShipType), NameOf(type))),
        ];

    protected override bool Holds()
    {
        // Between scans the last target stays, so the ship does not switch at each call. If it is
        // no longer present, the ship cruises until the next scan.
        if (Ship.radarScanTime < EarlyTick)
        {
            Ship.radarScanTime = 1;
            Ship.AimAt(target.Value = Draw()?.Node);
        }
        if (target.Present is null)
        {
            Ship.Helm.Stall = CruisingGear();
            return false;
        }
        (Ship.Helm.Stall, duration.Value) = (AIMoveController.FullAhead, 0);
        return true;
    }

    private static string NameOf(GameShip.GameShipType type) => type.ToString().ToLowerInvariant();

    private GameShip? Draw()
    {
        float range = Ship.WeaponRange,
            close = GameUtil.GetGameLengthByWorldLength(cRange);
        bool huntsSubmerged = Ship.ShipType is GameShip.GameShipType.Destroyer or GameShip.GameShipType.Submarine;
        int total = 0;
        _candidates.Clear();
        foreach (GameShip other in Ship.Battle.GetAllShips())
        {
            float distance = Node.DistanceTo(other.Node);
            if (
                !other.IsAlive()
                || !other.IsEnemyOf(Ship)
                || !other.Lighten
                || distance >= range
                || !huntsSubmerged && !other.Node.IsSurfaced
            )
                continue;
            // Nearness multiplies the weight by up to 10. With a range of 100, a weight of 3 and a
            // distance of 30, 200 / 30 is cut to 6, giving 18 lots, or 180 if that is within
            // cRange. At distance 0 the clamp turns infinity into 10.
            int lots = _weights[(int)other.ShipType] * (int)Math.Clamp(range * 2 / distance, 1, 10) * (distance < close ? 10 : 1);
            _candidates.Add((other, lots));
            total += lots;
        }
        // Lots are subtracted until the number falls below zero. With lots of 20, 60 and 20, a
        // draw of 45 leaves 25, then -35, so the second ship is taken. A ship with no lots cannot
        // win, and without candidates the result is null.
        int drawn = Engine.Random.Next(total);
        foreach ((GameShip other, int lots) in _candidates)
            if ((drawn -= lots) < 0)
                return other;
        return null;
    }

    private float CruisingGear()
    {
        (float least, float most) = Ship.ShipType switch
        {
            GameShip.GameShipType.Destroyer => (0.7f, 1),
            GameShip.GameShipType.Submarine => (0.8f, 1),
            GameShip.GameShipType.Battleship => (0.5f, 0.8f),
            GameShip.GameShipType.Cruiser => (0.5f, 1),
            _ => (1, 1),
        };
        // The gear is drawn afresh on each call without a target; a battleship gets between 50 and
        // 80 per cent of full ahead.
        return AIMoveController.FullAhead * float.Lerp(least, most, Engine.Random.NextSingle());
    }
}

/// <summary>Takes the nearest spotted enemy on the surface within radar range.</summary>
[TaskGroup(RobotSenses.ShipAI)]
public sealed class ScanTarget : ShipCondition
{
    [LayerNames]
    public string[] targetLayer = ["EnemyShip"];
    public Shared<Node> target = new();

    private readonly List<Collider> _found = [];

    protected override bool Holds()
    {
        Engine.Physics.OverlapSphere(
            Node.Position,
            GameUtil.GetGameLengthByWorldLength(Ship.radarScanRange),
            _found,
            Ship.Mask(targetLayer)
        );
        Node? nearest = null;
        foreach (Collider collider in _found)
            if (
                Ship.EnemyAt(collider) is { Lighten: true, Node: { IsSurfaced: true } other }
                && (nearest is null || Node.DistanceTo(other) < Node.DistanceTo(nearest))
            )
                nearest = other;
        // With nobody found this also clears the shared target, so that tasks reading it do not go
        // on with an old one.
        Ship.AimAt(target.Value = nearest);
        return nearest is not null;
    }
}
