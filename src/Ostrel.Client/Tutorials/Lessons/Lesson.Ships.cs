using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <remarks>The ships of a lesson. Places are given as seen from the player's ship, so a lesson fits every sea.</remarks>
public abstract partial class Lesson
{
    /// <summary>Kept from the shores by what the lesson puts into the water.</summary>
    private const float Clearance = 16;

    /// <summary>Of the screen's width.</summary>
    private const float MiddlePart = 0.2f;

    private const string Target = "lesson_target";

    private NavMesh? Sea => Engine.Singles.Get<SeaMap>()?.Navigation(Clearance);

    /// <summary>Open water in a direction, or as near to it as there is any.</summary>
    /// <param name="bearing">Degrees clockwise from the bow.</param>
    protected Vector3 WaterAt(float bearing, float distance)
    {
        Vector3 here = Own.Node.Position with { Y = 0 };
        for (float off = 0; off <= 180; off += 15)
            foreach (float turn in (ReadOnlySpan<float>)[off, -off])
                if (Towards(bearing + turn) is var place && IsOpenWaterTo(place))
                    return place;
        return Sea!.Nearest(Towards(bearing));

        Vector3 Towards(float angle) =>
            here + Vector3.Transform(Vector3.UnitZ * distance, Angles.ToRotation(0, Angles.YawOf(Own.Node.Forward) + angle));
    }

    /// <summary>An enemy who lies still and holds her fire, with her side to the player.</summary>
    /// <param name="playerId">Below 0, and never used twice in one battle.</param>
    /// <param name="hull">What she can take.</param>
    protected GameShip CreateBattleTutorialTargetShip(
        long playerId,
        string type,
        Vector3 place,
        float hull,
        [NameOf("text")] string name = Target
    )
    {
        Vector3 way = place - Own.Node.Position;
        float heading = Angles.YawOf(way) + 90;
        GameShip ship = Place(playerId, name, BattleManager.EnemiesCamp, type, place, heading);
        ship.Captain.Enabled = false;
        ship.HoldMove(this);
        ship.HoldFire(this);
        ship.durability = hull;
        ship.ShipData!.Durability = (long)hull;
        return ship;
    }

    /// <summary>The player looks at her: she is in the middle of the screen.</summary>
    protected static bool IsInView(GameShip ship) =>
        HudPoint.Of(ship.Node.Position) is var point && point.IsInFront && MathF.Abs(point.Position.X) < point.HalfScreen.X * MiddlePart;

    /// <summary>No land lies between the player and a place. He may have come close to a shore himself.</summary>
    protected bool IsOpenWaterTo(Vector3 place) =>
        Sea is not { } sea || sea.IsClear(sea.Nearest(Own.Node.Position with { Y = 0 }), place with { Y = 0 });

    /// <summary>Brings the ship to a stop, and keeps her there until the lock is disposed.</summary>
    protected IDisposable HoldShip() => new HeldShip(Own);

    private void CreateBattleTutorialPlayerShip()
    {
        StartPoint start = Engine.Singles.Get<SeaMap>() is { } map
            ? map.Starts(BattleField.South, grade: 1)[0]
            : new StartPoint(Vector3.Zero, 0);
        PlayerInfo? player = UserData.Instance.Info;
        Place(Battle.LocalPlayerId, player?.Name, BattleManager.AlliesCamp, OwnShip, start.Position, start.Yaw);
    }

    private GameShip Place(long playerId, string? name, long camp, string type, Vector3 place, float heading)
    {
        long typeId = GameDataManager.ShareManager.GetShipProto(type)!.ShipProtoId;
        Battle.AddBattleReportItem(
            new BattleReportItem
            {
                PlayerId = playerId,
                Name = name,
                Alliance = camp,
                BattlePlayerShip = GameDataManager.ConstructBattlePlayerShip(RobotShips.CreateRobotPlayerShip(typeId, [])),
            }
        );
        Battle.CreateShip(playerId, typeId, place, Angles.ToRotation(0, heading));
        return Battle.GetGameShip(playerId)!;
    }

    private sealed class HeldShip : IDisposable
    {
        private readonly GameShip _ship;

        public HeldShip(GameShip ship)
        {
            _ship = ship;
            ship.HoldMove(this);
            Stop();
            GameStallSlider.On_StallChange.Add(Stop);
        }

        public void Dispose()
        {
            GameStallSlider.On_StallChange.Remove(Stop);
            _ship.HoldMove(this, isHeld: false);
        }

        /// <summary>A telegraph at full speed on a ship that lies still would look broken.</summary>
        private static void Stop(float ordered = 0) => JoystickController.Own?.UnSafeSetStall = 0;
    }
}
