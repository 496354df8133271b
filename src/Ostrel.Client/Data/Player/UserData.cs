using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <summary>
/// The logged-in player: profile, belongings and progress as the server last sent them. Replies and pushes change it, on
/// the main thread only. The records in it are the decoded messages themselves, shared by all who read them.
/// </summary>
public sealed partial class UserData(TimeProvider deviceTime)
{
    /// <summary>Rentals and season passes run by it. All other times are the server's.</summary>
    private readonly TimeProvider _deviceTime = deviceTime;

    public static UserData Instance => Scope.Login.Get(static () => new UserData(Util.Clock.Time));

    public PlayerInfo? Info { get; set; }

    public PlayerAccounts? Accounts { get; set; }

    /// <summary>The notice that was current at the login.</summary>
    public Notice? CurrentNotice { get; set; }

    public PlayerItems? PlayerItems { get; set; }

    /// <summary>Every ship that the player has or had. All of them are in the catalogue.</summary>
    public PlayerShips? Ships { get; set; }

    public PlayerAccessories? PlayerAccessories { get; set; }

    public PlayerFuel? Fuel { get; set; }

    public PlayerResearches? Researches { get; set; }

    public PlayerVIP? VIPInfo { get; set; }

    public PlayerCampaignBattles? CampaignBattles { get; set; }

    public PlayerDailyReward? DailyReward { get; set; }

    public RechargeRebate? RechargeRebateData { get; set; }

    /// <summary>The recharge slot machine's news about other players.</summary>
    public List<string> RechargeRebateRecord { get; set; } = [];

    public PlayerMessages? PlayerMsgs { get; set; }

    /// <summary>The player's progress in achievements.</summary>
    public PlayerAchievements? PlayerAchievesInfo { get; set; }

    public List<PlayerActivity> PlayerActivitys { get; set; } = [];

    /// <summary>What cards change about battles, and until when.</summary>
    public List<PlayerItemEffect> ItemEffects { get; set; } = [];

    public PlayerDayPvpInfo? PlayerDayPvpInfo { get; set; }

    public List<MailHead>? Mail { get; set; }

    /// <summary>The letters that were opened, by their ids.</summary>
    public Dictionary<string, GetMailBodyResponse> DicMailBody { get; } = [];

    /// <summary>The player level for which the achievement lists were made; -1 before they are.</summary>
    public long cachaPlayerlevel { get; set; } = -1;

    public List<AchievesReward> DoneAchieve { get; set; } = [];

    public List<AchievesReward> CanDoAchieve { get; set; } = [];

    public List<AchievesReward> DoingAchieve { get; set; } = [];

    /// <summary>Battles whose summary is awaited, with the time from which it is due.</summary>
    public Dictionary<long, long> WaitReportBattleIds { get; } = [];

    /// <summary>Battles whose summary has come.</summary>
    public HashSet<long> ReadReportBattleIds { get; } = [];

    /// <summary>The server knows that the player is in the hub.</summary>
    public bool mSendReadyToServer { get; set; }

    public long PlayerOnlineTimesUpdateTime { get; set; }

    public string? UsedInviteCode { get; set; }

    /// <summary>The player as other players' lists know him: nation and name.</summary>
    public string? MixedNationName => Info is { } info ? $"{info.Nation}|{info.Name}" : null;

    /// <summary>
    /// Forgets the player and all else in the login scope. Who kept a reference can still read it, but it changes no more.
    /// </summary>
    public static void Clear() => Scope.Login.End();

    /// <summary>The key under which this machine keeps how the player steers.</summary>
    public string GetPlayerGameControl() => Info is { } info ? $"{info.Id}GameControl" : "";

    /// <summary>The name of the account that the player plays with: a partner's when there is one.</summary>
    public string GetAccount() =>
        (Accounts?.Accounts.Find(account => account.DomainId != 1) ?? Accounts?.Accounts.FirstOrDefault())?.Name ?? "";
}
