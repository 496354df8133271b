/*
 * Carries the calls with which a player reads and collects rewards: achievements, rank, daily and
 * sign-in gifts, season pass, activities, codes and rebates. Each method passes the caller's
 * session to world.Serve, which supplies the player, and hands that player to the office that does
 * the work. What the office returns becomes the reply, except where a reply object is built here.
 * The methods keep no state of their own, so changes to the rules belong in the offices.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Live;
using Ostrel.Server.Players;
using Ostrel.Server.Seasons;
using Ostrel.Server.Shop;
using Ostrel.Server.Tasks;

namespace Ostrel.Server.Services;

/// <remarks>Rewards.</remarks>
public sealed partial class PlayerService
{
    /// <summary>
    /// These three offices are fetched once, while the service is constructed, and kept as long as
    /// it lives. The others are looked up with world.Get at each call.
    /// </summary>
    private readonly Ranks _ranks = world.Get<Ranks>();
    private readonly Attendance _attendance = world.Get<Attendance>();
    private readonly ActivityOffice _activities = world.Get<ActivityOffice>();

    public PlayerAchievements GetAchievements(Session caller) => world.Serve(caller, world.Get<AchievementOffice>().Read);

    public ReceiveAchievementRewardResponse ReceiveAchievementReward(Session caller, long achievement) =>
        world.Serve(caller, player => world.Get<AchievementOffice>().Reward(player, achievement));

    public UpdateRankResponse UpdateRank(Session caller, long rank) => world.Serve(caller, player => _ranks.Rise(player, rank));

    /// <summary>
    /// Reads the record straight from the player. Attendance has no part in this answer, though
    /// CollectDailyReward goes through it.
    /// </summary>
    public PlayerDailyReward GetDailyReward(Session caller) => world.Serve(caller, player => player.Get<PlayerDailyReward>());

    public CollectDailyRewardResponse CollectDailyReward(Session caller) => world.Serve(caller, _attendance.Collect);

    public PlayerSignInfo GetSignInfo(Session caller) => world.Serve(caller, _attendance.Read);

    public SignResponse Sign(Session caller) => world.Serve(caller, _attendance.Sign);

    public ReceiveSeasonPassRewardsResponse ReceiveSeasonPassRewards(Session caller, ReceiveSeasonPassRewardsRequest request) =>
        world.Serve(caller, player => world.Get<SeasonPassOffice>().Reward(player, request));

    /// <summary>
    /// Success is a constant here: the reply exists only if AddExperience returns, so a failure has
    /// to leave it as an exception. Of the item that the client sends, only the id is used.
    /// </summary>
    public UseSeasonPassExpResponse UseSeasonPassExp(Session caller, PlayerItem item) =>
        world.Serve(
            caller,
            player => new UseSeasonPassExpResponse
            {
                Success = true,
                SeasonPass = world.Get<SeasonPassOffice>().AddExperience(player, item.Id),
            }
        );

    /// <summary>Clients ask whenever a day begins.</summary>
    public GetActivitysResponse GetActivitys(Session caller, string? heldVersion) =>
        world.Serve(
            caller,
            player =>
            {
                // Must come before the read, so that the answer shows the player as he is after
                // the forwarding.
                world.Post.ForwardRewards(player);
                return _activities.Read(player, heldVersion);
            }
        );

    /// <summary>
    /// Request and reply share one type, but only the activity's id and level are taken from the
    /// request. What goes back is the object that the office returns.
    /// </summary>
    public ActivityReward ReceiveActivityReward(Session caller, ActivityReward request) =>
        world.Serve(caller, player => _activities.Reward(player, request.ActivityId, request.ActivityLevel));

    /// <summary>Since when the player has had his share in a fund.</summary>
    public GrowthFundInfo GetGrowthFundInfo(Session caller, long goodId) =>
        world.Serve(caller, player => new GrowthFundInfo { BuyAt = player.Get<Purchases>().Goods.GetValueOrDefault(goodId)?.At ?? 0 });

    public UsePrivilegeCardResponse UsePrivilegeCard(Session caller, ProtoInt64 card) =>
        world.Serve(caller, player => world.Get<BonusCards>().Use(player, card.Value));

    public GiftCode ExchangeCode(Session caller, string code) => world.Serve(caller, player => world.Get<GiftCodes>().Redeem(player, code));

    public CorvexBindResponse BindCorvexline(Session caller, string token) =>
        world.Serve(caller, player => world.Get<Partners>().Bind(player, token));

    public LinkageActivityResponse LinkageActivity(Session caller, LinkageActivityRequest request) =>
        world.Serve(caller, player => world.Get<Partners>().Answer(player, request.Bind));

    public InviteCodeResponse InviteCode(Session caller, InviteCodeRequest request) =>
        world.Serve(caller, player => world.Get<Invitations>().Accept(player, request.Code));

    /// <summary>
    /// Draw, Lock and Receive are separate calls with one reply type. None takes anything from the
    /// client but the session, so the office has to work out from the player where he stands.
    /// </summary>
    public RechargeRebateResponse DrawRechargeRebate(Session caller) => world.Serve(caller, world.Get<RebateOffice>().Draw);

    public RechargeRebateResponse LockRechargeRebate(Session caller) => world.Serve(caller, world.Get<RebateOffice>().Lock);

    public RechargeRebateResponse ReceiveRechargeRebate(Session caller) => world.Serve(caller, world.Get<RebateOffice>().Receive);
}
