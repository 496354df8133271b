namespace Ostrel.Client.Tests;

/// <summary>
/// The time of a played game and of its server: it runs from noon of a Monday in the server's zone, and a test can skip
/// ahead. It never goes back, as the machine's own clock does when it is set right.
/// </summary>
public sealed class SharedClock : TimeProvider
{
    private static readonly DateTimeOffset s_noon = new(2026, 1, 5, 4, 0, 0, TimeSpan.Zero);

    private readonly long _start = System.GetTimestamp();
    private long _skipped;

    public override DateTimeOffset GetUtcNow() => s_noon + System.GetElapsedTime(_start) + new TimeSpan(Interlocked.Read(ref _skipped));

    public void Skip(TimeSpan time) => Interlocked.Add(ref _skipped, time.Ticks);
}
