namespace Orvanta.Common;

/// <summary>
/// Named values of client and server. The error identifiers stand in the error field of a failed reply, are compared
/// exactly, and are the keys of the texts shown to the player; where their spelling is odd, peers and texts rely on it.
/// </summary>
public static partial class Constants
{
    public const long NoChanged = -1;
    public const long SYSTEM_PLAYER_ID = 1;
    public const long PLAYER_NOT_LOGIN = 2;

    // Where an account comes from
    public const string UDID_INTERNAL_CHANNEL = "1000";
    public const string OV_INTERNAL_CHANNEL = "1001";
    public const string STORE_A_CHANNEL = "1002";
    public const string STORE_B_CHANNEL = "1004";
    public const string OV_AREA = "1";
    public const string OV_GAME = "208";
    public const string WEB_SUCCESS = "0000";

    public const long ComposeNeedAccessoryCount = 5;
    public const long RechargeGainVipExpRatio = 10;
    public const long HourMilliSeconds = 3_600_000;
    public const long DayMilliSeconds = 86_400_000;
    public const long PlayerAwayMilliSeconds = 120_000;

    /// <summary>The most that a name may weigh; a wide character weighs two.</summary>
    public const long MaxNameByteLen = 14;

    public const long MaxNameChineseCharLen = 7;

    /// <summary>A ship's value counts as changed when it differs by more.</summary>
    public const double ZeroTolerance = 1e-6;

    // Kinds of season
    public const string DailySeason = "daily";
    public const string RankSeason = "weekly";
}
