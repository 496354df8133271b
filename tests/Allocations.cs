namespace Ostrel.Tests;

internal static class Allocations
{
    /// <summary>
    /// Bytes that this thread allocates in the quietest of some runs. What other tests do can make the runtime take some for itself on
    /// this thread, 8 KB at a garbage collection, so each run should be short; what the work itself allocates comes again.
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
