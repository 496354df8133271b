using Microsoft.Data.Sqlite;
using Orvanta.Db;

namespace Ostrel.Server.Store;

/// <summary>
/// Copies of a saved game, beside it: one of the last start or hour, and an older one for damage that shows late. Each is a
/// whole saved game in one file, and takes the place of another only when it has been read and found sound.
/// </summary>
public sealed class SaveCopies(string path, TimeProvider time) : IDisposable
{
    private static readonly TimeSpan s_hour = TimeSpan.FromHours(1),
        s_day = TimeSpan.FromDays(1);

    private readonly CancellationTokenSource _end = new();
    private readonly string _unfinished = path + ".new";
    private Task _work = Task.CompletedTask;

    public string Newest { get; } = path + ".backup";

    /// <summary>Replaced when it is a day old.</summary>
    public string Older { get; } = path + ".backup-old";

    /// <summary>Puts the newest sound copy in the place of a file that is damaged or missing. A damaged file is kept.</summary>
    /// <returns>From when the copy is; null if none was needed.</returns>
    /// <exception cref="SaveException">The file is damaged, and no copy is sound.</exception>
    public DateTimeOffset? Recover()
    {
        DropForeignLog();
        SaveState state = SaveCheck.Read(path);
        if (state == SaveState.Sound)
            return null;
        if (Array.Find([Newest, Older], IsSound) is not { } copy)
            return state == SaveState.Empty ? null : throw new SaveException(SaveProblem.Damaged, path);
        try
        {
            File.Copy(copy, _unfinished, overwrite: true);
            Flush(_unfinished);
            // If the program ends in between, the next start finds no file and takes the copy again.
            string? kept = DamagedDatabase.SetAside(path);
            File.Move(_unfinished, path);
            DateTimeOffset made = File.GetLastWriteTimeUtc(copy);
            Log.Default.WarnFormat(
                "{0} is {1}: the copy of {2:u} takes its place",
                path,
                kept is null ? "missing" : $"damaged, and kept as {kept}",
                made
            );
            return made;
        }
        finally
        {
            File.Delete(_unfinished);
        }
    }

    /// <summary>Makes a copy now, and one each hour for as long as the server runs. Nobody waits for them.</summary>
    public void Keep() =>
        _work = Task.Run(async () =>
        {
            while (!_end.IsCancellationRequested)
            {
                Make();
                await Task.Delay(s_hour, time, _end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            }
        });

    public void Dispose()
    {
        _end.Cancel();
        _work.Wait();
    }

    private void Make()
    {
        try
        {
            File.Delete(_unfinished);
            using (SqliteConnection db = SaveCheck.Connect(path))
            using (_end.Token.Register(() => SQLitePCL.raw.sqlite3_interrupt(db.Handle)))
            using (SqliteCommand copy = db.CreateCommand())
            {
                // It reads one moment's state, while the server goes on writing.
                copy.CommandText = "vacuum into @file";
                copy.Parameters.AddWithValue("@file", _unfinished);
                copy.ExecuteNonQuery();
            }
            if (!IsSound(_unfinished))
                throw new InvalidDataException("the file is damaged");
            Flush(_unfinished);
            File.SetLastWriteTimeUtc(_unfinished, time.GetUtcNow().UtcDateTime);
            if (!IsOfToday(Older) && IsSound(Newest))
                File.Move(Newest, Older, overwrite: true);
            File.Move(_unfinished, Newest, overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException or SqliteException)
        {
            if (!_end.IsCancellationRequested)
                Log.Default.WarnFormat("{0} could not be copied: {1}", path, failure.Message);
            File.Delete(_unfinished);
        }
    }

    /// <summary>A date in the future is no date: the clock was wrong then.</summary>
    private bool IsOfToday(string copy)
    {
        TimeSpan age = time.GetUtcNow() - File.GetLastWriteTimeUtc(copy);
        return age >= TimeSpan.Zero && age < s_day;
    }

    /// <summary>
    /// Who puts a copy in the place of a file may leave that one's log behind, and SQLite would write it into the copy. A file
    /// with a log of its own says so in its header, and copies don't.
    /// </summary>
    private void DropForeignLog()
    {
        if (!File.Exists(path) || !File.Exists(path + "-wal"))
            return;
        Span<byte> header = stackalloc byte[20];
        using (FileStream file = File.OpenRead(path))
            file.ReadAtLeast(header, header.Length, throwOnEndOfStream: false);
        if (header[18..] is [1, 1])
            File.Move(path + "-wal", path + ".bad-wal", overwrite: true);
    }

    private static bool IsSound(string copy) => SaveCheck.Read(copy) == SaveState.Sound;

    private static void Flush(string file)
    {
        using FileStream stream = File.OpenWrite(file);
        stream.Flush(flushToDisk: true);
    }
}
