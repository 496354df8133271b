using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <summary>What a new player learns at sea before he comes to port, and how far he has come.</summary>
public static class FirstLessons
{
    private static readonly (TutorialChapter Chapter, string SavePoint)[] s_order =
    [
        (TutorialChapter.move_tutorial, "SteeringLesson"),
        (TutorialChapter.torpedo_tutorial, "TorpedoChapterEnd"),
        (TutorialChapter.anti_submarine, "SubmarineHunt"),
    ];

    /// <summary>He has no name yet. Players from before there were lessons have the save points of the port without them.</summary>
    public static bool AreDue => Naming.IsDue && !GameGuideManager.IsSavePointFinish("FinishFirstBattle");

    /// <summary>The first chapter that is left, or null.</summary>
    public static TutorialChapter? Next => Open(s_order);

    /// <summary>The next chapter that is left after that one, or null.</summary>
    public static TutorialChapter? After(TutorialChapter done) =>
        Open(s_order.SkipWhile(entry => entry.Chapter != done).Skip(1));

    public static void Finish(TutorialChapter done) => Finish(entry => entry.Chapter == done);

    /// <summary>The player knows it all.</summary>
    public static void FinishAll() => Finish(static _ => true);

    /// <summary>What comes next must not wait for the server, so the player's own record is changed at once.</summary>
    private static void Finish(Func<(TutorialChapter Chapter, string SavePoint), bool> isDone)
    {
        foreach ((TutorialChapter Chapter, string SavePoint) entry in s_order.Where(isDone))
        {
            GameGuideManager.FinishSavePoint(entry.SavePoint);
            GameGuideManager.Mark(GameGuideManager.SavePoints[entry.SavePoint].order);
        }
    }

    private static TutorialChapter? Open(IEnumerable<(TutorialChapter Chapter, string SavePoint)> chapters)
    {
        if (AreDue)
            foreach ((TutorialChapter chapter, string point) in chapters)
                if (!GameGuideManager.IsSavePointFinish(point))
                    return chapter;
        return null;
    }
}
