using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>The file of a saved game, which one server uses at a time. A damaged one is replaced by its newest sound copy.</summary>
public sealed class SaveFile : IDisposable
{
    // SQLite's code for a file that opens, but takes no changes.
    private const int ReadOnly = 8;

    private readonly string _path;
    private readonly FileStream? _claim;

    /// <exception cref="SaveException">The file can't be opened.</exception>
    public SaveFile(string path, TimeProvider time)
    {
        _path = path;
        Copies = new SaveCopies(path, time);
        try
        {
            Directory.CreateDirectory(Folder);
            _claim = Claim(path);
            RestoredFrom = Copies.Recover();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or SqliteException)
        {
            Dispose();
            throw Explain(failure);
        }
    }

    public SaveCopies Copies { get; }

    /// <summary>From when the copy is that has just replaced a damaged or missing file; null if the file was sound or is new.</summary>
    public DateTimeOffset? RestoredFrom { get; }

    private string Folder => Path.GetDirectoryName(Path.GetFullPath(_path))!;

    /// <summary>Finds the reason for a failure that SQLite and the system report in many ways.</summary>
    public SaveException Explain(Exception failure)
    {
        var known = failure as SaveException;
        if (known?.Problem == SaveProblem.Damaged)
            return known;
        long size = File.Exists(_path) ? new FileInfo(_path).Length : 0;
        SaveProblem problem = Folders.ProblemOf(Folder, room: size + Folders.EnoughRoom) switch
        {
            FolderProblem.Full => SaveProblem.DiskFull,
            FolderProblem.NotWritable => SaveProblem.NotWritable,
            _ when failure is UnauthorizedAccessException or SqliteException { SqliteErrorCode: ReadOnly } => SaveProblem.NotWritable,
            _ => known?.Problem ?? SaveProblem.Other,
        };
        return new SaveException(problem, _path, known?.InnerException ?? failure);
    }

    public void Dispose()
    {
        Copies.Dispose();
        _claim?.Dispose();
    }

    private static FileStream Claim(string path)
    {
        try
        {
            return new FileStream(path + ".lock", FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException taken)
        {
            throw new SaveException(SaveProblem.InUse, path, taken);
        }
    }
}
