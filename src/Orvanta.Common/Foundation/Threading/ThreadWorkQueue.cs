namespace Orvanta.Common;

/// <summary>
/// Runs blocking jobs off the main thread, one after another. Used from the main thread, whose once-a-frame
/// <see cref="Pump"/> starts the next job.
/// </summary>
/// <param name="toMainThread">Brings the end of each job back.</param>
public sealed class ThreadWorkQueue(Action<Action> toMainThread)
{
    private readonly Queue<WaitCallback?> _workQueue = [];
    private WaitCallback? _curWork;

    public static ThreadWorkQueue Instance
    {
        get => Scope.Program.Get(static () => new ThreadWorkQueue(ThreadHelper.Instance.QueueAction));
        set => Scope.Program.Set(value);
    }

    public bool QueueUserWorkItem(WaitCallback? callback)
    {
        _workQueue.Enqueue(callback);
        return true;
    }

    public void Pump()
    {
        if (_curWork is null && _workQueue.TryDequeue(out WaitCallback? work) && work is not null)
            Start(work);
    }

    /// <summary>A method of its own, so that a frame without work makes no closure.</summary>
    private void Start(WaitCallback work)
    {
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
            toMainThread(() => _curWork = null);
        });
    }
}
