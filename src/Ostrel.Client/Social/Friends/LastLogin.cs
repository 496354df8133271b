/*
 * Words the time since a player's last login in the largest fitting unit, rounded down.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Shows when a player was last in the game.</summary>
public static class LastLogin
{
    private const long MinuteMilliSeconds = 60_000;

    public static string TextOf(PlayerInfo player)
    {
        if (player.Online)
            return Localized.Text("FriendOnLine");
        if (player.LastLoginTime == 0)
            return Localized.Text("FriendLastLoginTimeNull");
        // Both times are in milliseconds. The limits are inclusive: exactly one hour reads as 60
        // minutes, 90 minutes as 1 hour. Less than a minute, or a negative span from differing
        // clocks, reads as 1 minute.
        long away = OnlineManager.ServerNowTimestamp - player.LastLoginTime;
        return $"{Localized.Text("FriendLastLoginTime")} "
            + away switch
            {
                <= Constants.HourMilliSeconds => Localized.Text("FriendLastLoginTimeMin", Math.Max(1, away / MinuteMilliSeconds)),
                <= Constants.DayMilliSeconds => Localized.Text("FriendLastLoginTimeHour", away / Constants.HourMilliSeconds),
                _ => Localized.Text("FriendLastLoginTimeDay", away / Constants.DayMilliSeconds),
            };
    }
}
