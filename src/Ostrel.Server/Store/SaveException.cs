namespace Ostrel.Server.Store;

/// <summary>What keeps a saved game from being opened.</summary>
public enum SaveProblem
{
    /// <summary>The file is damaged, and it has no sound copy.</summary>
    Damaged,

    /// <summary>Another server uses it: each would overwrite what the other saved.</summary>
    InUse,

    DiskFull,

    NotWritable,

    /// <summary>The message says what.</summary>
    Other,
}

/// <summary>A saved game can't be opened. Unless it is damaged, nothing is wrong with the file itself.</summary>
public sealed class SaveException(SaveProblem problem, string file, Exception? cause = null)
    : IOException(Describe(problem, file, cause), cause)
{
    public SaveProblem Problem { get; } = problem;

    private static string Describe(SaveProblem problem, string file, Exception? cause) =>
        problem switch
        {
            SaveProblem.Damaged => $"{file} is damaged, and there is no sound copy of it",
            SaveProblem.InUse => $"Another server uses {file}",
            SaveProblem.DiskFull => $"The disk is full: there is no room to open {file}",
            SaveProblem.NotWritable => $"{file} can't be written",
            _ => $"{file} can't be opened: {cause?.Message}",
        };
}
