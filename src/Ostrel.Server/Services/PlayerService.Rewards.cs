using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Live;
using Ostrel.Server.Players;
using Ostrel.Server.Seasons;
using Ostrel.Server.Tasks;

namespace Ostrel.Server.Services;

/// <remarks>This part rewards players.</remarks>
public sealed partial class PlayerService
{
    private readonly Ranks _ranks = world.Get<Ranks>();
    private readonly Attendance _attendance = world.Get<Attendance>();
    private readonly ActivityOffice _activities = world.Get<ActivityOffice>();

    public PlayerAchievements GetAchievements(Session caller) => world.Serve(caller, world.Get<AchievementOffice>().Read);

    public ReceiveAchievementRewardResponse ReceiveAchievementReward(Session caller, long achievement) =>
        world.Serve(caller, player => world.Get<AchievementOffice>().Reward(player, achievement));

    public UpdateRankResponse UpdateRank(Session caller, long rank) => world.Serve(caller, player => _ranks.Rise(player, rank));

    public PlayerDailyReward GetDailyReward(Session caller) => world.Serve(caller, player => player.Get<PlayerDailyReward>());

    public CollectDailyRewardResponse CollectDailyReward(Session caller) => world.Serve(caller, _attendance.Collect);

    public PlayerSignInfo GetSignInfo(Session caller) => world.Serve(caller, _attendance.Read);

    public SignResponse Sign(Session caller) => world.Serve(caller, _attendance.Sign);

    public ReceiveSeasonPassRewardsResponse ReceiveSeasonPassRewards(Session caller, ReceiveSeasonPassRewardsRequest request) =>
        world.Serve(caller, player => world.Get<SeasonPassOffice>().Reward(player, request));

    public UseSeasonPassExpResponse UseSeasonPassExp(Session caller, PlayerItem item) =>
        world.Serve(
            caller,
            player => new UseSeasonPassExpResponse
            {
                Success = true,
                SeasonPass = world.Get<SeasonPassOffice>().AddExperience(player, item.Id),
            }
        );

    public GetActivitysResponse GetActivitys(Session caller, string? heldVersion) =>
        world.Serve(caller, player => _activities.Read(player, heldVersion));
}
