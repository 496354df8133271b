using System.Runtime.CompilerServices;

[assembly: CollectionBehavior(MaxParallelThreads = 4)]

namespace Ostrel.Client.Tests;

internal static class ThreadPoolSize
{
    /// <summary>A running test blocks a pool thread, and the sockets that it waits for need others at once.</summary>
    [ModuleInitializer]
    internal static void Raise() => ThreadPool.SetMinThreads(32, 32);
}
