using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A condition of a ship's behaviour tree.</summary>
public abstract class ShipCondition : ConditionTask
{
    protected GameShip Ship => field ??= Node.Need<GameShip>();
}

/// <summary>An action of a ship's behaviour tree.</summary>
public abstract class ShipAction : ActionTask
{
    protected GameShip Ship => field ??= Node.Need<GameShip>();
}

/// <summary>An action that steers by navigation, and leaves no destination behind.</summary>
public abstract class ShipMovement : ShipAction
{
    /// <summary>Closer than this, a ship has arrived.</summary>
    protected const float Arrival = 5;

    protected Vector3 Destination
    {
        get => Ship.Helm.TargetPosition;
        set => Ship.Helm.TargetPosition = value;
    }

    protected override void OnEnter() => Ship.Helm.SetNavAgentEnabled(true);

    protected override void OnExit() => Destination = Node.Position;
}

/// <summary>What the robots' tasks ask of ships and targets.</summary>
internal static class RobotSenses
{
    public const string ShipAI = "ShipAI",
        SubmarineAI = "SubmarineAI";

    extension(Shared<Node> variable)
    {
        /// <summary>Null also when the target was destroyed.</summary>
        public Node? Present => variable.Value.Exists() ? variable.Value : null;
    }

    extension(Node node)
    {
        public bool IsSurfaced => node.Position.Y > -0.5f;

        public float DistanceTo(Node other) => Vector3.Distance(node.Position, other.Position);
    }

    extension(GameShip ship)
    {
        /// <summary>The enemy whose shot last touched the hull.</summary>
        public Node? HostileAttacker =>
            ship.Hull.AttackerTranform is { } other && other.Exists() && other.Tag != ship.Node.Tag ? other : null;

        /// <summary>The enemy afloat that a collider belongs to.</summary>
        public GameShip? EnemyAt(Collider collider) =>
            collider.Node.Get<GameShip>() is { isSunk: false } other && other.IsEnemyOf(ship) ? other : null;

        /// <summary>The layers of ships are named from the player's side. In a tree, "Ship" is the robot's own side, whichever that is.</summary>
        public uint Mask(string[] layers)
        {
            uint mask = ship.Engine.Layers.Mask(layers),
                sides = ship.Engine.Layers.Mask("Ship", "EnemyShip");
            return ship.isAlliance || BitOperations.PopCount(mask & sides) != 1 ? mask : mask ^ sides;
        }

        /// <summary>Anti-aircraft guns choose for themselves; depth-charge racks follow the sonar unless included.</summary>
        public void AimAt(Node? target, bool withRacks = false)
        {
            foreach (LSTurret mount in ship.Mounts)
            {
                bool follows = mount.ProjectileType switch
                {
                    LSTurret.Projectile_Type.AntiAircraft => false,
                    LSTurret.Projectile_Type.DepthCharge => withRacks,
                    _ => true,
                };
                if (follows && mount.GetTarget() != target)
                    mount.SetTarget(target);
            }
            if (target is not null)
                ship.SendSyncLockTarget(GameUtil.GetTargetID(target));
        }
    }
}
