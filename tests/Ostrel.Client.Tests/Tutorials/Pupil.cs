/*
 * Lets a simulated beginner play one lesson while a test watches. The constructor prepares and
 * loads the chapter; LearnUntil then repeats Act, which turns what the screen shows into keys and
 * mouse and plays one frame. New lines are noted for the message that appears when he gets stuck.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Tutorials;

/// <summary>Plays a lesson without a window, by the hands of a <see cref="Beginner"/>.</summary>
internal sealed class Pupil : IDisposable
{
    private const double Frame = 1.0 / 30;

    private readonly Beginner _beginner = new();
    private readonly List<string> _lines = [];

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

    /// <summary>Plays until the condition holds. Returns the seconds of game time that it took.</summary>
    public double LearnUntil(Func<bool> condition, double seconds)
    {
        double start = Engine.Time.Now;
        while (!condition())
        {
            Assert.True(Engine.Time.Now - start < seconds, $"Stuck after:\n{string.Join('\n', _lines.TakeLast(8))}");
            // Entries look like "12.3 2 lesson_turn", so only their end is compared; a line that
            // stays is noted once.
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

    private void LookIntoTheMenu()
    {
        // During a film Escape must open no menu, so one press is enough. Otherwise the first
        // press opens it and the second closes it, and afterwards time must run at its normal
        // scale with no lock left.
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
        (Key[] keys, Vector2 look) = _beginner.Act(Lesson.Screen);
        // The left button goes in as a pressed pointer, so it is taken out of the keys.
        PointerState mouse = new(PointerState.Mouse, new Vector2(900, 300), keys.Contains(Key.MouseLeft));
        Engine.Input.Update([mouse], default, Array.FindAll(keys, static key => key != Key.MouseLeft), look);
        Battle.Play(Frame, Frame);
    }
}
