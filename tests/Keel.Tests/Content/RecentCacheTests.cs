/*
 * Checks that a cache holds its latest values firmly and older ones just as long as somebody else
 * does, by counting how often a value has to be made.
 */
using System.Runtime.CompilerServices;

namespace Keel.Tests.Content;

public sealed class RecentCacheTests
{
    private readonly RecentCache<string, object> _cache = new(capacity: 2);
    private int _made;

    [Fact]
    public void The_latest_are_kept_and_older_ones_only_while_they_are_used()
    {
        object used = Get("used");
        // Four values are made by now, and with room for two, only a and b are held by the cache
        // itself.
        Use("unused", "a", "b");
        GC.Collect();
        Assert.Same(used, Get("used"));
        Use("b");
        Assert.Equal(4, _made);
        Use("unused");
        Assert.Equal(5, _made);
    }

    /// <summary>A method of its own, so that no local variable holds a value.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Use(params string[] keys)
    {
        foreach (string key in keys)
            Get(key);
    }

    private object Get(string key) =>
        _cache.Get(
            key,
            _ =>
            {
                _made++;
                return new object();
            }
        );
}
