namespace Orvanta.Common;

public static partial class Util
{
    /// <summary>Runs an action on the main thread in the next frame: the way back for all work that ends elsewhere.</summary>
    public static void SafeInvoke(Action action) => ThreadHelper.Instance.QueueAction(action);

    /// <summary>Runs an action once after some milliseconds, on a thread of the pool.</summary>
    public static void Delay(int delay, Action action)
    {
        TimeProvider time = Clock.Time;
        _ = Run();

        async Task Run()
        {
            await Task.Delay(TimeSpan.FromMilliseconds(delay), time).ConfigureAwait(false);
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Console.Error(error);
            }
        }
    }
}
