using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Tutorials;

/// <summary>
/// Plays a lesson without a window as somebody who has never seen the game: he presses the keys that the words name, one after the other,
/// and looks and sails to where the markers point.
/// </summary>
internal sealed class Pupil : IDisposable
{
    private const double Frame = 1.0 / 30,
        SecondsBetweenKeys = 0.7;
    private const float Deadband = 6;

    private readonly List<string> _lines = [];
    private double _nextKey;
    private int _turn;

    public Pupil(GameShip.GameShipType ship, BattleTutorial.TutorialChapter chapter = BattleTutorial.TutorialChapter.move_tutorial)
    {
        BeginnersGuideManager.ShareManager().Prepare(ship, chapter);
        Battle.Load(BeginnersGuideManager.SceneOf(ship, chapter), seed: 1);
    }

    public TestBattle Battle { get; } = new();

    /// <summary>He presses Escape at each new line, and then goes on.</summary>
    public bool IsNervous { get; init; }

    public Engine Engine => Battle.Engine;

    public Lesson Lesson => Lesson.Current!;

    private static GameShip Own => GameShip.playerShip!;

    /// <summary>Plays until the condition holds. Returns the seconds of game time that it took.</summary>
    public double LearnUntil(Func<bool> condition, double seconds)
    {
        double start = Engine.Time.Now;
        while (!condition())
        {
            Assert.True(Engine.Time.Now - start < seconds, $"Stuck after:\n{string.Join('\n', _lines.TakeLast(8))}");
            if (Lesson.Screen.Line is { Length: > 0 } line && _lines.LastOrDefault()?.EndsWith(line) != true)
            {
                _lines.Add($"{Engine.Time.Now - start:0.0} {Lesson.StepIndex + 1} {line}");
                if (IsNervous)
                    LookIntoTheMenu();
            }
            Act();
        }
        return Engine.Time.Now - start;
    }

    public void Dispose() => Battle.Dispose();

    /// <summary>Degrees clockwise from a ship's bow.</summary>
    private static float BearingOf(Node place)
    {
        Vector3 way = Own.Node.WorldPose.ToInside(place.Position);
        return MathF.Atan2(way.X, way.Z) * Angles.ToDegrees;
    }

    private void LookIntoTheMenu()
    {
        bool isFilm = Lesson.Screen.Cinema.IsPlaying;
        foreach (bool opens in new[] { true, false })
        {
            Engine.Input.Update([], keysDown: [Key.Escape]);
            Engine.Input.Update([]);
            Battle.Play(0.2);
            Assert.Equal(opens && !isFilm, GameScene.Instance!.Node.GetBelow<LessonMenu>() is not null);
            if (isFilm)
                return;
        }
        Assert.Equal((1, false), (Engine.Time.Scale, Engine.Ui.Locks.IsLocked));
    }

    private void Act()
    {
        List<Key> keys = [];
        var named = Lesson.Screen.NamedActions.ToList();
        Node? place = Lesson.Screen.Overlay.Markers.AllBelow<HudFollower>(withInactive: false).LastOrDefault()?.Target;
        bool isDestination = place != Lesson.Screen.Pointer.Target || named.Contains(KeyAction.Starboard);
        if (isDestination && place.Exists() && MathF.Abs(BearingOf(place)) > Deadband)
            keys.Add(BearingOf(place) > 0 ? Key.D : Key.A);

        named.RemoveAll(static action => action is KeyAction.Port or KeyAction.Starboard);
        if (named.Count > 0 && Engine.Time.Now >= _nextKey)
        {
            _nextKey = Engine.Time.Now + SecondsBetweenKeys;
            keys.Add(BattleKeys.Of(named[_turn++ % named.Count]).Keys[0]);
        }
        Vector2 look = place.Exists() ? LookAt(place) : default;
        PointerState mouse = new(PointerState.Mouse, new Vector2(900, 300), keys.Remove(Key.MouseLeft));
        Engine.Input.Update([mouse], default, [.. keys], look);
        Battle.Play(Frame, Frame);
    }

    /// <summary>Moves the mouse towards a place, as fast as a hand does.</summary>
    private static Vector2 LookAt(Node place)
    {
        HudPoint seen = HudPoint.Of(place.Position);
        Vector2 way = seen.IsInFront ? seen.Position * new Vector2(0.03f, -0.03f) : new Vector2(MathF.CopySign(60, seen.Position.X), 0);
        return Vector2.Clamp(way, new Vector2(-60), new Vector2(60));
    }
}
