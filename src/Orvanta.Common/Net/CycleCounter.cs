namespace Orvanta.Common;

/// <summary>A thread-safe counter that runs from its minimum to its maximum, both included, and starts again.</summary>
public sealed class CycleCounter(long min = 0, long max = long.MaxValue)
{
    private readonly Lock _gate = new();

    public long Min { get; } = min;

    public long Max { get; } = max;

    public long Current { get; private set; } = min;

    /// <summary>The current value; reading it advances the counter.</summary>
    public long Next
    {
        get
        {
            lock (_gate)
            {
                long value = Current;
                Current = value < Max ? value + 1 : Min;
                return value;
            }
        }
    }
}
