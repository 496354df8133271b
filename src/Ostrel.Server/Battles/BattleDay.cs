using System.Text.Json.Nodes;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Server.Live;
using Ostrel.Server.Mail;
using Ostrel.Server.Packages;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerDayPvpInfo), "PlayerDayPvpInfo")]

namespace Ostrel.Server.Battles;

/// <summary>What players did in battles today: energy, and experience towards the day's boxes.</summary>
public sealed class BattleDay(GameWorld world) : IExpiringRewards
{
    public const double WeekendFirstWinRatio = 2;

    private const double WorkdayFirstWinRatio = 1.5;

    private readonly List<(long Box, long Index, long Experience)> _boxes =
    [
        .. Json.Parse(world.Tables.Options["battle_boxes"]!)!
            .AsArray()
            .Select(box => (Number(box!, "box_id"), Number(box!, "index"), Number(box!, "battle_experience"))),
    ];

    /// <summary>Once the day's energy is spent: up to so many battles of the day, the share of the rewards.</summary>
    private readonly (int Battles, double Share)[] _shares =
    [
        .. Json.Parse(world.Tables.Options["pvp_battle_count_ratio"]!)!
            .AsArray()
            .Select(step => ((int)(double)step![0]!, (double)step[1]!)),
    ];

    /// <summary>What a ship's first victory of this day multiplies her experience by.</summary>
    public double FirstWinRatio =>
        world.Calendar.Today.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday ? WeekendFirstWinRatio : WorkdayFirstWinRatio;

    /// <summary>The record of this day. A new day begins with full energy and closed boxes.</summary>
    public PlayerDayPvpInfo Read(Player player)
    {
        PlayerDayPvpInfo day = player.Get<PlayerDayPvpInfo>();
        int most = world.Vip.Privilege(player, PrivilegeId.MaxDayPvpEnergy);
        // What a new VIP level adds to a day counts today.
        day.DayRemainPvpEnergy += Math.Max(0, most - day.DayMaxPvpEnergy);
        day.DayMaxPvpEnergy = most;
        if (!world.Calendar.IsToday(day.DayPvpCntUpdatedAt))
        {
            day.DayPvpCnt = 0;
            day.DayBuyPvpEnergyTimes = 0;
            day.DayPvpSummarizeCnt = 0;
            day.DayPvpWinCnt = 0;
            day.DayRemainPvpEnergy = day.DayMaxPvpEnergy;
            day.DayPvpCntUpdatedAt = world.Clock.UnixNow;
        }
        // Clients close the boxes at midnight and at the start of the game's day.
        if (!world.Calendar.IsSameDate(day.DayBoxResetAt) || !world.Calendar.IsToday(day.DayBoxResetAt))
        {
            world.Post.SendUncollected(
                player,
                "mail_box_rewards",
                _boxes
                    .Where(box => IsEarned(day, box.Index) && !IsOpened(day, box.Index))
                    .Select(box => new PlayerItem { Id = box.Box, Value = 1 })
            );
            (day.DayBattleExp, day.DayBoxStatus) = (0, 0);
            day.DayBoxResetAt = world.Clock.UnixNow;
        }
        return day;
    }

    public void AddEnergy(Player player, int energy)
    {
        PlayerDayPvpInfo day = Read(player);
        day.DayRemainPvpEnergy += energy;
        player.Push(Commands.Player.PlayerDayPvpChanged, day);
    }

    /// <summary>A battle is being booked.</summary>
    /// <returns>The share of the rewards that it earns.</returns>
    public double SpendEnergy(Player player)
    {
        PlayerDayPvpInfo day = Read(player);
        day.DayPvpCnt++;
        if (day.DayRemainPvpEnergy == 0 && world.Get<ActivityOffice>().TrySpendEnergy(player))
            return 1;
        if (day.DayRemainPvpEnergy == 0)
            return _shares.FirstOrDefault(step => day.DayPvpCnt <= step.Battles, _shares[^1]).Share;
        day.DayRemainPvpEnergy--;
        return 1;
    }

    /// <param name="experience">Counts towards the day's boxes.</param>
    public PlayerDayPvpInfo Count(Player player, bool isVictory, long experience)
    {
        PlayerDayPvpInfo day = Read(player);
        day.DayPvpSummarizeCnt++;
        day.DayPvpWinCnt += isVictory ? 1 : 0;
        day.DayBattleExp += (int)experience;
        day.DayPvpSummarizeAt = world.Clock.UnixNow;
        player.Push(Commands.Player.PlayerDayPvpChanged, day);
        return day;
    }

    /// <summary>Opens one of the day's boxes, once the battles of the day have earned it.</summary>
    public OpenPackageResponse OpenBox(Player player, long index)
    {
        PlayerDayPvpInfo day = Read(player);
        (long Box, long Index, long Experience) box = _boxes.Find(entry => entry.Index == index);
        if (box.Box == 0)
            throw new Refusal("InvalidPackage");
        if (IsOpened(day, index))
            throw new Refusal("HasOpened");
        if (!IsEarned(day, index))
            throw new Refusal("NotReady");
        day.DayBoxStatus |= BitOf(index);
        player.Push(Commands.Player.PlayerDayPvpChanged, day);
        var reply = new OpenPackageResponse { Success = true };
        reply.Items.AddRange(world.Get<PackageOffice>().Unpack(player, box.Box, 1, ItemChangedReason.ReasonOpenPackage));
        return reply;
    }

    void IExpiringRewards.Expire(Player player) => Read(player);

    private bool IsEarned(PlayerDayPvpInfo day, long index) =>
        day.DayBattleExp >= _boxes.Where(entry => entry.Index <= index).Sum(entry => entry.Experience);

    private static bool IsOpened(PlayerDayPvpInfo day, long index) => (day.DayBoxStatus & BitOf(index)) != 0;

    private static int BitOf(long index) => 1 << (int)(index - 1);

    private static long Number(JsonNode box, string member) => (long)(double)box[member]!;
}
