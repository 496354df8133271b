using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Gathers a battle's ping statistics, and notices when the average of the latest pings is too high to play on.</summary>
public sealed class PingWatch(PingCheckConfig? limits)
{
    private readonly Queue<int> _latest = new();
    private long _total,
        _count;

    /// <summary>Null until a ping was measured.</summary>
    public PlayerPingInfo? Statistics { get; private set; }

    /// <summary>Returns true when the player has to leave.</summary>
    public bool OnPing(int milliseconds)
    {
        SamplingPing(milliseconds);
        if (limits is not { PingSampleCount: > 0 })
            return false;
        _latest.Enqueue(milliseconds);
        if (_latest.Count <= limits.PingSampleCount)
            return false;
        _latest.Dequeue();
        return _latest.Average() >= limits.PingThreshold;
    }

    private void SamplingPing(int milliseconds)
    {
        if (milliseconds <= 0)
            return;
        PlayerPingInfo info = Statistics ??= new PlayerPingInfo { MinPing = int.MaxValue };
        info.MinPing = Math.Min(info.MinPing, milliseconds);
        info.MaxPing = Math.Max(info.MaxPing, milliseconds);
        info.AvgPing = (int)((_total += milliseconds) / ++_count);
        _ = milliseconds switch
        {
            < 100 => info.ExcellentPings++,
            < 200 => info.GoodPings++,
            < 500 => info.NormalPings++,
            < 1000 => info.PoorPings++,
            _ => info.VeryPoorPings++,
        };
    }
}
