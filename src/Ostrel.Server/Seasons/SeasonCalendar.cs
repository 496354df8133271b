using Ostrel.Rules.Calendar;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>When seasons and sprint races begin and end. Their ids are the numbers of the periods, and go on for ever.</summary>
public sealed class SeasonCalendar(GameWorld world)
{
    private readonly Recurrence _seasons = Read(world, "season");
    private readonly Recurrence _races = Read(world, "sprint_race");

    public Term Season => Running(_seasons);

    public Term Race => Running(_races);

    public Term SeasonOf(long id) => TermOf(_seasons[id]);

    /// <exception cref="Refusal">Lists are shown for the running season and the one before.</exception>
    public long Shown(long season) =>
        season > 0 && season >= Season.Id - 1 && season <= Season.Id ? season : throw new Refusal(Constants.SeasonInvaildSeasonId);

    private Term Running(Recurrence recurrence) =>
        recurrence.At(world.Clock.Now) is { Number: > 0 } period && period.Contains(world.Clock.Now) ? TermOf(period) : default;

    private Term TermOf(Period period) =>
        new(period.Number, world.Clock.UnixTimestamp(period.Begin), world.Clock.UnixTimestamp(period.End));

    private static Recurrence Read(GameWorld world, string key) =>
        Recurrence.Parse(world.Tables.Read("SelectCalendar", row => row.GetString("recurs")!, new object[] { key })[0]);
}

/// <summary>A season or a race, in Unix milliseconds. The id 0 stands for none.</summary>
public readonly record struct Term(long Id, long Begin, long End);
