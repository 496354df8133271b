namespace Orvanta.Common;

/// <summary>
/// Appends texts to files in the background, each file's in the order of the calls. A file stays open for a while
/// after its last write, so that a burst of writes costs one opening.
/// </summary>
public sealed class FileWriter(long msReserve, TimerManager timers)
{
    private readonly Lock _lock = new();
    private readonly Dictionary<string, OpenFile> _files = [];

    /// <param name="pathResolver">Gives the path for the file's name; without it the name is the path.</param>
    public void Write(string filename, string text, Func<string, string>? pathResolver = null)
    {
        lock (_lock)
        {
            if (!_files.TryGetValue(filename, out OpenFile? file))
                _files[filename] = file = new OpenFile(filename, pathResolver?.Invoke(filename) ?? filename);
            file.Then(() => file.Append(text));

            timers.Remove(file.CloseTimer);
            long expireAt = timers.Time.GetUtcNow().ToUnixTimeMilliseconds() + msReserve;
            file.CloseTimer = timers.AddAt(expireAt, (_, _) => CloseIdle(file));
        }
    }

    /// <summary>Returns when all that was written before the call is in the files.</summary>
    public void Flush()
    {
        Task[] flushed;
        lock (_lock)
            flushed = [.. _files.Values.Select(file => file.Then(file.Flush))];
        Task.WaitAll(flushed);
    }

    private void CloseIdle(OpenFile file)
    {
        lock (_lock)
        {
            // A write may have come in after this timer was taken up; its own timer then closes the file.
            if (timers.IsTimerExist(file.CloseTimer))
                return;
            Task closing = file.Then(file.Close);
            closing.ContinueWith(_ => Forget(file, closing), TaskScheduler.Default);
        }
    }

    private void Forget(OpenFile file, Task closing)
    {
        lock (_lock)
            if (file.LastJob == closing)
                _files.Remove(file.Name);
    }

    private sealed class OpenFile(string name, string path)
    {
        private FileStream? _stream;

        public string Name { get; } = name;

        public long CloseTimer { get; set; }

        public Task LastJob { get; private set; } = Task.CompletedTask;

        /// <summary>Runs a job on the pool when those before it are done.</summary>
        public Task Then(Action job) =>
            LastJob = LastJob.ContinueWith(
                _ =>
                {
                    try
                    {
                        job();
                    }
                    catch (Exception error)
                    {
                        Log.Default.ErrorFormat("FileWriter {0}: {1}", Name, error);
                    }
                },
                TaskScheduler.Default
            );

        public void Append(string text)
        {
            if (_stream is null)
            {
                Log.Default.InfoFormat("FileWriter open file {0} for write", Name);
                _stream = new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.Read);
            }
            Log.Default.InfoFormat("FileWriter write file {0}: {1} characters", Name, text.Length);
            Util.WriteUTF8String(_stream, text);
        }

        public void Flush() => _stream?.Flush();

        public void Close()
        {
            Log.Default.InfoFormat("FileWriter close file {0}", Name);
            _stream?.Dispose();
            _stream = null;
        }
    }
}
