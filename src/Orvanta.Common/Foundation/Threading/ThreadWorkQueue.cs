namespace Orvanta.Common;

/// <summary>
/// Runs blocking jobs off the main thread, one after another. Used from the main thread, whose once-a-frame
/// <see cref="Pump"/> starts the next job.
/// </summary>
public sealed class ThreadWorkQueue(ThreadHelper mainThread)
{
    private readonly Queue<WaitCallback?> _workQueue = [];
    private WaitCallback? _curWork;

    public static ThreadWorkQueue Instance { get; set; } = new(ThreadHelper.Instance);

    public bool QueueUserWorkItem(WaitCallback? callback)
    {
        _workQueue.Enqueue(callback);
        return true;
    }

    public void Pump()
    {
        if (_curWork is not null || !_workQueue.TryDequeue(out var work) || work is null) return;
        _curWork = work;
        ThreadPool.QueueUserWorkItem(_ =>
        {
            try
            {
                work(null);
            }
            catch (Exception error)
            {
                Log.Console.Error(error);
            }
            mainThread.QueueAction(() => _curWork = null);
        });
    }
}
