using Keel;

namespace Ostrel.Client.Tests;

/// <summary>A system clock that a test moves by playing frames: <c>engine.Play(2)</c> lets a timer of 2,000 ms fire.</summary>
public sealed class EngineClock(Engine engine) : TimeProvider
{
    private static readonly DateTimeOffset s_start = new(2026, 1, 5, 4, 0, 0, TimeSpan.Zero);

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => s_start + TimeSpan.FromSeconds(engine.Time.RealNow);

    public override long GetTimestamp() => GetUtcNow().Ticks;
}
