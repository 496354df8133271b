using System.Numerics;
using Keel;
using Ostrel.Client.Tutorials;
using static Ostrel.Client.Battle.GameShip;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Tours;

/// <summary>The tour steps "lesson NAME" and "learn NAME".</summary>
internal static class LessonStep
{
    private const double LongestLesson = 600,
        SecondsToRead = 1.5;

    /// <param name="name">A chapter for destroyers, or else the class of the ship.</param>
    public static void Start(string name)
    {
        GameShipType ship = GameShipType.Destroyer;
        if (!Enum.TryParse(name, out TutorialChapter chapter))
        {
            if (!Enum.TryParse(name, ignoreCase: true, out ship))
                throw new TourException($"There is no lesson '{name}'");
            chapter = TutorialChapter.move_tutorial;
        }
        BeginnersGuideManager.ShareManager().StartBattleTutorial(ship, chapter);
    }

    /// <summary>Does what the lesson says until its end, or until it says a line. Takes a picture of each new line.</summary>
    /// <param name="last">The key of that line.</param>
    public static void Learn(Engine engine, Tourist tourist, string name, string? last)
    {
        tourist.Until(() => Lesson.Current?.Screen.Line.Length > 0, "No lesson begins");
        var beginner = new Beginner();
        string line = "";
        double end = engine.Time.RealNow + LongestLesson,
            picture = 0;
        int pictures = 0;
        while (Lesson.Current is { Battle.IsBattleEnd: false } lesson && lesson.Screen.Line != last)
        {
            if (engine.Time.RealNow > end)
                throw new TourException($"The lesson stops at '{line}'");
            if (lesson.Screen.Line != line)
            {
                (line, picture) = (lesson.Screen.Line, engine.Time.RealNow + SecondsToRead);
                Console.WriteLine($"[{engine.Time.RealNow:0.0}] {line}");
            }
            if (picture > 0 && engine.Time.RealNow > picture)
            {
                picture = 0;
                tourist.TakePicture($"{name}-{++pictures:00}-{line}");
            }
            (Key[] keys, Vector2 look) = beginner.Act(lesson.Screen);
            tourist.Play(keys, look);
        }
        tourist.Play([], default);
    }
}
