using System.Runtime.CompilerServices;
using Ostrel.Client.Tests.Battle;
using Xunit.Abstractions;

[assembly: CollectionBehavior(MaxParallelThreads = 8)]
[assembly: TestCollectionOrderer("Ostrel.Client.Tests.LongestFirst", "Ostrel.Client.Tests")]

namespace Ostrel.Client.Tests;

internal static class ThreadPoolSize
{
    /// <summary>A running test blocks a pool thread, and the sockets that it waits for need others at once.</summary>
    [ModuleInitializer]
    internal static void Raise() => ThreadPool.SetMinThreads(32, 32);
}

/// <summary>A class plays its tests one after the other. Should one of these begin last, the run would wait for it alone.</summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    private static readonly Type[] s_longest =
    [
        typeof(TwoPlayerMatchTests),
        typeof(MatchTests),
        typeof(ShipHandlingTests),
        typeof(SquadronTests),
    ];

    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> testCollections) =>
        testCollections.OrderByDescending(collection =>
            Array.Exists(s_longest, type => collection.DisplayName.EndsWith($" {type.FullName}"))
        );
}
