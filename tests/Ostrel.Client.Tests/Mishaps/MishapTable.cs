namespace Ostrel.Client.Tests.Mishaps;

/// <summary>The trials of a feature, each with what can go wrong. With EVERY_MISHAP=1 in the environment all cases run, else those that have shown a fault.</summary>
public sealed class MishapTable(params Trial[] trials)
{
    public TheoryData<string, Mishap> Cases(params (string Command, Mishap Mishap)[] kept)
    {
        var cases = new TheoryData<string, Mishap>();
        bool isWhole = Environment.GetEnvironmentVariable("EVERY_MISHAP") is not null;
        foreach (Trial trial in trials)
        foreach (Mishap mishap in Enum.GetValues<Mishap>().Except(trial.Except))
            if (isWhole || kept.Contains((trial.Command, mishap)))
                cases.Add(trial.Command, mishap);
        // A theory must have one.
        if (kept.Length == 0 && !isWhole)
            cases.Add(trials[0].Command, Mishap.AnswerLost);
        return cases;
    }

    public void Play(string command, Mishap mishap)
    {
        IReadOnlyList<string> faults = trials.Single(trial => trial.Command == command).Play(mishap);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
