namespace Ostrel.Client.Tests;

/// <summary>
/// The time of a played game and of its server: it runs from noon of a Monday in the server's zone, and a test can skip
/// ahead.
/// </summary>
public sealed class SharedClock : TimeProvider
{
    private long _ahead = (new DateTimeOffset(2026, 1, 5, 4, 0, 0, TimeSpan.Zero) - System.GetUtcNow()).Ticks;

    public override DateTimeOffset GetUtcNow() => System.GetUtcNow().AddTicks(Interlocked.Read(ref _ahead));

    public void Skip(TimeSpan time) => Interlocked.Add(ref _ahead, time.Ticks);
}
