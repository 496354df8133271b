using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Crew;

/// <summary>How much a player had his sailors taught on one day. A VIP level allows so much of some lessons.</summary>
[SavedAs("DayLessons")]
public sealed class DayLessons
{
    public DateOnly Day { get; set; }

    /// <summary>Lessons given, by the id of their privilege.</summary>
    public Dictionary<long, int> Given { get; set; } = [];

    /// <summary>Those of today.</summary>
    public static SailorLessons Read(GameWorld world, Player player)
    {
        DayLessons lessons = Today(world, player);
        var record = new SailorLessons { EndsAt = world.Calendar.NextDay };
        record.Given.AddRange(lessons.Given.Select(lesson => new SailorLesson { PrivilegeId = (int)lesson.Key, Count = lesson.Value }));
        return record;
    }

    /// <exception cref="Refusal">There were as many today as the player's level allows.</exception>
    public static void Count(GameWorld world, Player player, PrivilegeId lesson)
    {
        DayLessons lessons = Today(world, player);
        int given = lessons.Given.GetValueOrDefault((long)lesson);
        if (given >= world.Vip.Privilege(player, lesson))
            throw new Refusal("crew_day_limit");
        lessons.Given[(long)lesson] = given + 1;
        player.Push(Commands.Sailor.LessonGiven, Read(world, player));
    }

    private static DayLessons Today(GameWorld world, Player player)
    {
        DayLessons lessons = player.Get<DayLessons>();
        if (lessons.Day != world.Calendar.Today)
            (lessons.Day, lessons.Given) = (world.Calendar.Today, []);
        return lessons;
    }
}
