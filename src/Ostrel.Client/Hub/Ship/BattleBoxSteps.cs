namespace Ostrel.Client.Hub;

/// <summary>One of the boxes that a day's battles earn.</summary>
/// <param name="Id">The box as an item.</param>
/// <param name="BattleExp">The battle experience between the box before and this one.</param>
public sealed record BattleBoxPrototype(long Id, long Index, long BattleExp);

/// <summary>The way from one of the day's boxes to the next. Steps count from 1.</summary>
/// <param name="option">The steps as a JSON array, in any order.</param>
public sealed class BattleBoxSteps(string? option)
{
    public IReadOnlyList<BattleBoxPrototype> Steps { get; } =
        string.IsNullOrEmpty(option)
            ? []
            :
            [
                .. Json.Parse(option)!
                    .AsArray()
                    .Select(step => new BattleBoxPrototype(
                        (long)(double)step!["box_id"]!,
                        (long)(double)step["index"]!,
                        (long)(double)step["battle_experience"]!
                    ))
                    .OrderBy(step => step.Index),
            ];

    public long Total(int step) => step == 0 ? 0 : Total(step - 1) + Steps[step - 1].BattleExp;

    public float Progress(int step, long experience) =>
        experience >= Total(step) ? 1 : Math.Max(experience - Total(step - 1), 0) / (float)Math.Max(Steps[step - 1].BattleExp, 1);
}
