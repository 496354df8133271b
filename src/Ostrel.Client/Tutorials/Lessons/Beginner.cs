using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Plays a lesson as somebody who has never seen the game: he presses the keys that the words name, one after the other, and looks and
/// sails to where the markers point; he aims where they tell him to lead a ship. Tests and tours use him.
/// </summary>
public sealed class Beginner
{
    private const double SecondsBetweenKeys = 0.7;
    private const float Deadband = 6;

    private double _nextKey;
    private int _turn;

    private static GameShip Own => GameShip.playerShip!;

    /// <summary>The keys that he holds in this frame, and how far he moves the captured mouse.</summary>
    public (Key[] Keys, Vector2 Look) Act(LessonScreen screen)
    {
        List<Key> keys = [];
        var named = screen.NamedActions.ToList();
        Node? place = screen.Overlay.Markers.AllBelow<HudFollower>(withInactive: false).LastOrDefault()?.Target;
        bool isDestination = place != screen.Pointer.Target || named.Contains(KeyAction.Starboard);
        if (isDestination && place.Exists() && MathF.Abs(BearingOf(place)) > Deadband)
            keys.Add(BearingOf(place) > 0 ? Key.D : Key.A);

        named.RemoveAll(static action => action is KeyAction.Port or KeyAction.Starboard);
        double now = Engine.Current.Time.Now;
        if (named.Count > 0 && now >= _nextKey)
        {
            _nextKey = now + SecondsBetweenKeys;
            keys.Add(BattleKeys.Of(named[_turn++ % named.Count]).Keys[0]);
        }
        return ([.. keys], (LeadOnLock() ?? (place.Exists() ? place.Position : null)) is { } aim ? WayTo(aim) : default);
    }

    /// <summary>The diamond in the telescope, or the white lines of the torpedoes.</summary>
    private static Vector3? LeadOnLock()
    {
        if (Own.Radar.lockTarget is not { } target || Own.Node.Get<DDFireController>() is not { } fireControl)
            return null;
        if (SniperViewController.Instance is { IsUnderSniper: true })
            return fireControl.GetPredictionTargetPos();
        if (!Own.Radar.IsTorpedoMode || fireControl.CurrentTorpedoTurret is not { Node.Position: var from } tubes)
            return null;
        return from
            + WaterShapes.Along(TorpedoRange.LeadYaw(from, target, tubes.ProjectileSpeed)) * Vector3.Distance(from, target.Node.Position);
    }

    /// <summary>Degrees clockwise from his ship's bow.</summary>
    private static float BearingOf(Node place)
    {
        Vector3 way = Own.Node.WorldPose.ToInside(place.Position);
        return Angles.YawOf(way);
    }

    /// <summary>As fast as a hand moves the mouse.</summary>
    private static Vector2 WayTo(Vector3 place)
    {
        var seen = HudPoint.Of(place);
        bool isInReach = seen.IsInFront || GameCameraController.Instance is { IsCarrierView: true };
        Vector2 way = isInReach ? seen.Position * new Vector2(0.03f, -0.03f) : new Vector2(MathF.CopySign(60, seen.Position.X), 0);
        return Vector2.Clamp(way, new Vector2(-60), new Vector2(60));
    }
}
