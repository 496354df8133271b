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

    private static readonly LoginValue<bool> s_wereLeft = new(false);

    /// <summary>He went ashore today before he had learned it all.</summary>
    public static bool WereLeft => s_wereLeft.Value;

    /// <summary>He has no name yet. Players from before there were lessons have the save points of the port without them.</summary>
    public static bool AreDue => Naming.IsDue && !GameGuideManager.IsSavePointFinish("FinishFirstBattle");

    /// <summary>The first chapter that is left, or null.</summary>
    public static TutorialChapter? Next => Open(s_order);

    /// <summary>The next chapter that is left after that one, or null.</summary>
    public static TutorialChapter? After(TutorialChapter done) => Open(s_order.SkipWhile(entry => entry.Chapter != done).Skip(1));

    public static void Finish(TutorialChapter done)
    {
        foreach ((TutorialChapter chapter, string point) in s_order)
            if (chapter == done)
                GameGuideManager.FinishAtOnce(point);
    }

    /// <summary>The player knows it all, and wants no further offer.</summary>
    public static void FinishAll()
    {
        s_wereLeft.Value = true;
        foreach ((TutorialChapter chapter, _) in s_order)
            Finish(chapter);
        GameGuideManager.FinishAtOnce("TorpedoGuide");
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
