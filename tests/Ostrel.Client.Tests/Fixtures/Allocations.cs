namespace Ostrel.Client.Tests;

internal static class Allocations
{
    /// <summary>
    /// Bytes that this thread allocates in the quietest of some runs. A garbage collection for another test may add 8 KB to its count, so each
    /// run should be short; what the work itself allocates comes again.
    /// </summary>
    public static long Least(int runs, Action work) =>
        Enumerable
            .Range(0, runs)
            .Min(_ =>
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                work();
                return GC.GetAllocatedBytesForCurrentThread() - before;
            });
}
