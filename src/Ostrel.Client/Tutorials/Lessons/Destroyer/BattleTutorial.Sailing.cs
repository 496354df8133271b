using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <remarks>The way to a place on the water, also for somebody who stops, misses it or sails off.</remarks>
public sealed partial class BattleTutorial
{
    private const float RingRadius = 13,
        Strayed = 100;

    /// <summary>Degrees between the bow and a ring at which the ship would miss it.</summary>
    private const float OffCourse = 30;

    /// <summary>Between the shore that she has hit and where she can turn.</summary>
    private const float RoomToTurn = 12;

    /// <summary>Puts a ring onto the water, and waits until the ship is in it.</summary>
    private IEnumerable<Wait> Reach(float bearing, float distance)
    {
        TargetArea ring = Engine.Assets.Template("Indication")!.Spawn().Need<TargetArea>();
        ring.Radius = RingRadius;
        PutRing();
        Node? turn = null;
        try
        {
            foreach (Wait wait in SailTo(ring.Node, () => ring.Contains(Own), Advise, PutRing))
                yield return wait;
        }
        finally
        {
            ring.Node.Destroy();
        }

        void PutRing() => ring.Node.Position = WaterAt(bearing, distance);

        void Advise()
        {
            // The words about the helm stay until the ring is reached.
            float bearing = Angles.YawOf(Own.Node.WorldPose.ToInside(ring.Node.Position));
            if (MathF.Abs(bearing) > OffCourse)
                turn = Helm(bearing > 0 ? "RightButton" : "LeftButton");
            if (Own.Physics.Stall <= 0)
                Tell("lesson_ahead", Helm("ForwardButton"));
            else if (turn is not null)
                Tell("lesson_turn", turn);
            else
                Tell("lesson_reach_ring");
        }
    }

    /// <param name="advise">Tells the player what to do now; called in each frame.</param>
    /// <param name="bringNear">Puts the place before the player, who has left it far behind or run onto the land between.</param>
    private IEnumerable<Wait> SailTo(Node place, Func<bool> isThere, Action advise, Action bringNear)
    {
        float reach = Strayed;
        Vector3? shore = null;
        while (!isThere())
        {
            bool hasStruck = Own.Physics.collisionOccur;
            if (Distance() > reach || hasStruck && !IsOpenWaterTo(place.Position))
            {
                bringNear();
                // It stays in the sea, also if he has left that.
                reach = Distance() + Strayed;
            }
            if (hasStruck)
                shore = Own.Physics.collisionHead ? Own.Node.Position : null;
            if (shore is { } hit && Vector3.Distance(Own.Node.Position, hit) < RoomToTurn)
                Tell("lesson_aground", Helm("BackwardButton"));
            else
                advise();
            yield return Wait.Frame;
        }

        float Distance() => Vector3.Distance(Own.Node.Position, place.Position);
    }

    private void Tell([NameOf("text")] string line, Node? control = null)
    {
        if (Screen.Line != line || Screen.ButtonClickTip.Control?.Node != control)
            Say(line, control);
    }
}
