using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <remarks>The server's time.</remarks>
public sealed partial class OnlineManager
{
    /// <summary>The time by the server, on the wall clock of its zone.</summary>
    public static DateTime ServerNow => Util.Now().AddMilliseconds(ShareManager().ClockOffset);

    /// <summary>The same in Unix milliseconds.</summary>
    public static long ServerNowTimestamp => Util.UnixTimestamp(ServerNow);

    /// <summary>Milliseconds by which the server's clock is ahead of the device's.</summary>
    public long TimestampDiffWithServer { get; set; }

    /// <summary>A battle goes by a clock of its own: while one runs, this returns how far it is ahead of the device's.</summary>
    public Func<long>? BattleClock { get; set; }

    /// <summary>Closes the link to the battle server; null unless a match is running.</summary>
    public Action? DropBattleLink { get; set; }

    /// <summary>A match has a link and a clock of its own, and goes on while the port does not answer.</summary>
    public bool IsInMatch => DropBattleLink is not null;

    private long ClockOffset => BattleClock?.Invoke() ?? TimestampDiffWithServer;

    /// <summary>Milliseconds of the device's clock as the server counts them.</summary>
    public long ToServerTimestamp(long timestamp) => timestamp + TimestampDiffWithServer;

    public DateTime ToServerTime(DateTime time) => time.AddMilliseconds(TimestampDiffWithServer);

    /// <summary>Takes the server's reply, which is as old as half the round trip.</summary>
    /// <param name="sent">When the request was sent, in Unix milliseconds of the device.</param>
    public void SetClock(ServerTimestamp server, long sent)
    {
        Util.ServerTimeZone = server.TimeZone;
        TimestampDiffWithServer = server.Timestamp - (sent + Util.Clock.UnixNow) / 2;
        Log.Default.InfoFormat(
            "ServerTimeZone:{0} serverTimestamp:{1} diff:{2}",
            server.TimeZone,
            server.Timestamp,
            TimestampDiffWithServer
        );
    }
}
