namespace Orvanta.Common.Tests;

internal static class Allocations
{
    /// <summary>
    /// Bytes that a thousand runs of an action take. The quietest of five tries counts: what other tests do can make the runtime take some for
    /// itself on this thread.
    /// </summary>
    public static long OfThousand(Action action) =>
        Enumerable
            .Range(0, 5)
            .Min(_ =>
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                for (int i = 0; i < 1000; i++)
                    action();
                return GC.GetAllocatedBytesForCurrentThread() - before;
            });
}
