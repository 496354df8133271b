namespace Ostrel.Client.Tests.Mishaps;

/// <summary>
/// The trials of a feature. Each command loses its answer once in every test run; all else that can go wrong is played with EVERY_MISHAP=1 in
/// the environment.
/// </summary>
public sealed class MishapTable(params Trial[] trials)
{
    public static bool IsWhole => Environment.GetEnvironmentVariable("EVERY_MISHAP") is not null;

    /// <param name="others">Cases that have shown a fault and are played in every run too.</param>
    public TheoryData<string, Mishap> Cases(params (string Command, Mishap Mishap)[] others)
    {
        var cases = new TheoryData<string, Mishap>();
        foreach (Trial trial in trials)
        foreach (Mishap mishap in Enum.GetValues<Mishap>().Except(trial.Except))
            if (IsWhole || mishap == Mishap.AnswerLost || others.Contains((trial.Command, mishap)))
                cases.Add(trial.Command, mishap);
        return cases;
    }

    public void Play(string command, Mishap mishap)
    {
        IReadOnlyList<string> faults = trials.Single(trial => trial.Command == command).Play(mishap);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
