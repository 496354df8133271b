using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Mail;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerSeasonData), "PlayerSeasonData")]

namespace Ostrel.Server.Seasons;

/// <summary>Knows which season runs and how players stand in it.</summary>
public sealed class SeasonOffice(
    GameWorld world,
    SeasonCalendar calendar,
    MeritLevels levels,
    SeasonBoards boards,
    SeasonPrizes prizes,
    Rivals rivals,
    FleetLists fleets
) : IExpiringRewards
{
    /// <summary>The id 0 stands for no season.</summary>
    public Term Running => calendar.Season;

    public SeasonInfo Read(Player player)
    {
        Term running = Running;
        return new SeasonInfo
        {
            Season = new Season
            {
                Id = running.Id,
                SeasonId = running.Id,
                Index = running.Id,
                LastSeasonId = Math.Max(0, running.Id - 1),
                Status = running.Id == 0 ? "closed" : "running",
                StartAt = running.Begin,
                EndAt = running.End,
                // Clients ask again from then on.
                RefreshAt = running.Id == 0 ? world.Calendar.NextDay : Math.Min(running.End, world.Calendar.NextDay),
                ShowHistory = running.Id > 1,
            },
            SeasonData = Standing(player),
        };
    }

    void IExpiringRewards.Expire(Player player) => Standing(player);

    /// <summary>The player's merit in the season that runs. If his last one is over, he is paid for it and begins the new one.</summary>
    public PlayerSeasonData Standing(Player player)
    {
        PlayerSeasonData standing = player.Get<PlayerSeasonData>();
        long season = Running.Id;
        if (season > 0 && season < standing.SeasonId)
        {
            // The clock was ahead and is set right: he goes on in this season, or he would be in no list until the later one begins.
            standing.SeasonId = season;
            Keep(player, standing);
        }
        if (season <= standing.SeasonId)
            return standing;
        InheritInfo? inherited = standing.SeasonId > 0 ? prizes.Pay(player, standing) : null;
        long merit = inherited?.InheritMerit ?? 0;
        standing.SeasonId = season;
        standing.Merit = merit;
        standing.MostMerit = merit;
        standing.Inherit = inherited;
        // Nobody is paid again for the leagues that he inherits.
        standing.RewardedMeritRank = levels.Of(merit).Level;
        Keep(player, standing);
        return standing;
    }

    /// <summary>What others see of a player's merit. They don't begin the season for him.</summary>
    public long MeritOf(Player player)
    {
        long season = Running.Id;
        if (Rivals.Contains(player.Id))
            return rivals.ScoresIn(boards.ByMerit(season)).FirstOrDefault(score => score.Owner == player.Id).Value;
        PlayerSeasonData standing = player.Get<PlayerSeasonData>();
        return season <= standing.SeasonId ? standing.Merit : levels.InheritedFrom(standing.Merit);
    }

    /// <summary>Pays for the next merit level, if the player has ever reached it in this season.</summary>
    public void Reward(Player player, ReceiveMeritRankRewardRequest request)
    {
        PlayerSeasonData standing = Standing(player);
        if (request.SeasonId != standing.SeasonId || standing.SeasonId == 0)
            throw new Refusal(Constants.SeasonInvaildSeasonId);
        if (request.Rank <= standing.RewardedMeritRank)
            throw new Refusal(Constants.SeasonAlreadyRewarded);
        MeritLevel? level = levels.Find(request.Rank);
        if (request.Rank != standing.RewardedMeritRank + 1 || level is null || level.Merit > standing.MostMerit)
            throw new Refusal(Constants.InvalidInputParameter);
        standing.RewardedMeritRank = request.Rank;
        world.Grants.Give(player, level.Rewards, ItemChangedReason.ReasonSeasonMeritReward);
    }

    /// <summary>Whether the player's merit level takes ships of a grade.</summary>
    public bool Admits(Player player, long grade) => levels.Of(Standing(player).Merit).Admits(grade);

    /// <summary>Books a ranking battle.</summary>
    public void AwardMerit(Player player, Performance did, PlayerSummarizeRewards rewards)
    {
        PlayerSeasonData standing = Standing(player);
        bool? isVictory =
            did.IsVictory ? true
            : did.IsDefeat ? false
            : null;
        MeritChange change = levels.ChangeBy(isVictory, did.HasDeserted ? 0 : did.Points, standing.Merit);
        (rewards.MeritPerform, rewards.MeritCredit) = (change.Work, change.Credit);
        rewards.Items.Add(
            new PlayerItem
            {
                Id = world.Tables.ItemId("merit"),
                Value = change.Total,
                Attributes = "",
            }
        );

        standing.Merit += change.Total;
        standing.MostMerit = Math.Max(standing.MostMerit, standing.Merit);
        Keep(player, standing);
        player.Push(Commands.Season.SeasonDataChanged, standing);
    }

    private void Keep(Player player, PlayerSeasonData standing)
    {
        player.Info.Merit = standing.Merit;
        player.Info.MostMerit = Math.Max(player.Info.MostMerit, standing.Merit);
        boards.KeepMerit(player, standing);
        fleets.Keep(player, standing.Merit);
    }
}
