/*
 * Runs a campaign battle as two requests tied together by the player's CampaignLog. Begin checks
 * the conditions, takes fuel and a day's entry, rolls the drops and stores an Attempt as the open
 * admission. Commit accepts a report only if it matches that admission, clears it, pays for a
 * victory and stores its reply, so that a repeated request is answered from the log. RewardChapter
 * stands apart: it pays a chapter's reward once, with the record's result as the mark. All three
 * reach the records through Read, which first brings them up to the current day.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;
using Ostrel.Rules.Ships;
using Ostrel.Server.Players;
using Ostrel.Server.Ships;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;
using static Orvanta.Common.proto.ItemChangedReason;
using static Orvanta.Common.proto.PlayerCampaignBattleResult;

namespace Ostrel.Server.Campaigns;

/// <summary>
/// Admits players to campaign battles and pays for them. The client runs the battle and reports its outcome; each report needs
/// an admission, and uses it up.
/// </summary>
public sealed class CampaignOffice(GameWorld world, Ranks ranks, FuelTank fuel, FriendShipLoans loans)
{
    private const double DropChance = 0.35;
    /// <summary>
    /// ShipsThatFought puts the flagship first, then drops repeats and unfit ships before it
    /// counts. Flagship 7 with a report of 7, 9 and 12 trains 7 and 9, if all are fit.
    /// </summary>
    private const int MostShips = 2;

    private readonly CampaignTables _tables = world.Tables.Load(CampaignTables.Read);

    public PlayerCampaignBattles Read(Player player)
    {
        (PlayerCampaignBattles? records, CampaignLog? log) = (player.Get<PlayerCampaignBattles>(), player.Get<CampaignLog>());
        records.Cooldowns.RemoveAll(loans.IsOver);
        // The day's counts are reset on the first read of a new day, not by a timer, so code that
        // tests or raises DayEnterCount has to get the records through Read.
        if (log.Day != world.Calendar.Today)
        {
            log.Day = world.Calendar.Today;
            records.Battles.ForEach(record => record.DayEnterCount = 0);
        }
        return records;
    }

    public CampaignProgress ProgressOf(Player player) => new(_tables, Read(player));

    /// <summary>Older clients ask again themselves when the reply was lost: they get the same battle and do not pay again.</summary>
    public BeginCampaignBattleResponse Begin(Player player, BeginCampaignBattleRequest request)
    {
        // Stands before all checks and costs: a repeat would otherwise be charged again, or
        // refused because the first request used the last entry. An id of 0 never matches.
        if (request.RequestId != 0 && player.Get<CampaignLog>().Open is { } begun && begun.RequestId == request.RequestId)
            return Admit(begun);
        CampaignBattleNodeData_t battle = Battle(request.CampaignBattleId);
        CampaignProgress progress = ProgressOf(player);
        if (!ranks.HasOpened(player, "Pve") || _tables.NodeOf(battle) is not { } node || !progress.IsUnlocked(node, battle.Degree))
            throw new Refusal(Constants.CampaignPreconditionMismatch);
        if (!progress.HasEntriesLeft(battle))
            throw new Refusal(Constants.CampaignDayEnterCountFull);
        // An id of 0 names no flagship, so there is nothing to test. Commit tests the ships again
        // before it trains them.
        if (request.PlayerShipId != 0 && ReasonAgainst(player.OwnShip(request.PlayerShipId), battle) is { } reason)
            throw new Refusal(reason);
        if (request.FriendPlayerId != 0)
            loans.Borrow(player, request.FriendPlayerId);
        fuel.Spend(player, battle.Cost.Value);
        progress.Open(battle).DayEnterCount++;

        // Rolled now and kept in the attempt, so Commit pays just what Admit announced, and a
        // repeat cannot roll again. Three drops with draws of 0.1, 0.6 and 0.3 keep the first and
        // third; Admit shows the first as the boss's and the third as the other ships'.
        List<long> drops = [.. battle.Drops.Where(_ => world.Random.NextDouble() < DropChance)];
        var attempt = new CampaignLog.Attempt(
            player.NewId(),
            battle.Id,
            request.PlayerShipId,
            drops,
            world.Clock.UnixNow,
            request.RequestId
        );
        // Replaces any battle still open; a later report for that one no longer matches and is
        // refused.
        player.Get<CampaignLog>().Open = attempt;
        return Admit(attempt);
    }

    /// <summary>Whoever asks again, since his link broke before the reply, gets the same answer and is not paid again.</summary>
    public CommitCampaignBattleResponse Commit(Player player, CommitCampaignBattleRequest request)
    {
        CampaignLog log = player.Get<CampaignLog>();
        if (log.Committed is { } given && given.RecordId == request.RecordId)
            return WireMessage.Decode<CommitCampaignBattleResponse>(given.Reply);
        if (log.Open is not { } attempt || attempt.RecordId != request.RecordId || attempt.BattleId != request.Battle?.CampaignBattleId)
            throw new Refusal(Constants.CampaignInvalidRecord);
        // A defeat must have no stars and a victory at least one. The result pass_campaign is
        // refused here, as only RewardChapter may set it.
        if (request.Battle is not ({ Result: failed, Score: 0 } or { Result: pass, Score: >= 1 and <= StarBits.MostStars }))
            throw new Refusal(Constants.CampaignPassCompaignInvalidResult);
        // Its EarliestVictory binds victories only: at 60000, a win reported after 45000
        // milliseconds is refused, while a defeat is taken at any time.
        CampaignBattleNodeData_t battle = Battle(attempt.BattleId);
        // A time below zero means that the clock was set back meanwhile.
        if (request.Battle.Result == pass && world.Clock.UnixNow - attempt.BegunAt is >= 0 and var taken && taken < battle.EarliestVictory)
            throw new Refusal(Constants.CampaignTimeoutOrInvalid);
        // The checks above throw before this point, so a report they refuse leaves the admission
        // open for another try.
        log.Open = null;

        CampaignProgress progress = ProgressOf(player);
        var reply = new CommitCampaignBattleResponse
        {
            Success = true,
            Battle = progress.Open(battle),
            Rewards = new(),
        };
        if (request.Battle.Result == pass)
        {
            // Asked before KeepBetter runs, while the record still shows the result from before
            // this victory.
            List<PlayerItem> rewards = progress.RewardsOf(battle);
            reply.Rewards.Items.AddRange(world.Grants.Give(player, rewards, ReasonCampaignPass));
            reply.Rewards.Items.AddRange(world.Grants.Give(player, OneOfEach(attempt.Drops).Items, ReasonCampaignDrop));
            // Summed from the battle's own rewards, without the drops. Each ship gets the whole
            // sum, not a share: 200 trains two ships by 200 each.
            long experience = rewards.Where(item => item.Id == world.Tables.ItemId("battle_experience")).Sum(item => item.Value);
            foreach (PlayerShip ship in ShipsThatFought(player, attempt, request.PlayerShipIds, battle))
                reply.ShipExperienceIncreases.Add(Train(player, ship, experience));
            world.Count(player, GoalKind.CampaignBattle);
        }
        KeepBetter(reply.Battle, request.Battle, battle);
        // Stored as bytes after KeepBetter, so a repeat gets the updated record as it was at this
        // moment, whatever changes later.
        log.Committed = new CampaignLog.Answer(attempt.RecordId, reply.ToBytes());
        return reply;
    }

    public GetPassCampaignRewardResponse RewardChapter(Player player, PlayerCampaignBattle claim)
    {
        CampaignBattleNodeData_t battle = Battle(claim.CampaignBattleId);
        CampaignProgress progress = ProgressOf(player);
        if (claim.Result != pass_campaign)
            throw new Refusal(Constants.CampaignPassCompaignInvalidResult);
        if (progress.RecordOf(battle)?.Result >= pass_campaign)
            throw new Refusal(Constants.CampaignPassCompaignAlready);
        if (!progress.DueChapterRewards().Contains(battle))
            throw new Refusal(Constants.CampaignPassCompaignNotSatisfied);
        var reply = new GetPassCampaignRewardResponse
        {
            Success = true,
            Battle = progress.Open(battle),
            Rewards = new(),
        };
        // This mark is what refuses a second claim. KeepBetter only ever raises a result, so
        // winning the battle again does not remove it.
        reply.Battle.Result = pass_campaign;
        reply.Rewards.Items.AddRange(world.Grants.Give(player, battle.PassCampaignRewards, ReasonCampaignPass));
        return reply;
    }

    private static BeginCampaignBattleResponse Admit(CampaignLog.Attempt attempt) =>
        new()
        {
            Success = true,
            RecordId = attempt.RecordId,
            BossShipRewards = OneOfEach(attempt.Drops.Take(1)),
            ShipRewards = OneOfEach(attempt.Drops.Skip(1)),
        };

    private CampaignBattleNodeData_t Battle(long id) => _tables.Battle(id) ?? throw new Refusal(Constants.CampaignInvalidBattleId);

    private string? ReasonAgainst(PlayerShip ship, CampaignBattleNodeData_t battle) =>
        ship.IsInBattle(world.Clock.UnixNow) ? Constants.CampaignShipLocked
        : ship.ExpeditionId != 0 ? Constants.CampaignShipInExpedition
        : !battle.IsShipTypeMatched(world.Tables.Catalogue.ShipsById[ship.PiShipId].ShipType) ? Constants.CampaignInvalidShip
        : null;

    /// <summary>The escort is first named in the report. One that could not have sailed earns nothing, but the victory counts.</summary>
    private IEnumerable<PlayerShip> ShipsThatFought(
        Player player,
        CampaignLog.Attempt attempt,
        List<long> reported,
        CampaignBattleNodeData_t battle
    ) =>
        reported
            .Prepend(attempt.FlagshipId)
            .Distinct()
            .Select(player.FindShip)
            .OfType<PlayerShip>()
            .Where(ship => ship.Status == ShipStatus.Normal && ReasonAgainst(ship, battle) is null)
            .Take(MostShips);

    private static ShipExperienceIncrease Train(Player player, PlayerShip ship, long experience)
    {
        Shipyard.ChangeExperience(player, ship, experience, ReasonCampaignPass);
        return new ShipExperienceIncrease
        {
            PlayerShipId = ship.Id,
            Experience = experience,
            NewExperience = ship.Experience,
        };
    }

    private static void KeepBetter(PlayerCampaignBattle record, PlayerCampaignBattle outcome, CampaignBattleNodeData_t battle)
    {
        if (outcome.Result > record.Result)
            record.Result = outcome.Result;
        // An equal score also replaces the old one, so the newest conditions met are kept. The
        // mask keeps one bit for each condition: with three it is 7, and a reported 13 becomes 5.
        if (outcome.Result == pass && outcome.Score >= record.Score)
            (record.Score, record.ScoreInfo) = (outcome.Score, outcome.ScoreInfo & ((1L << battle.ConditionDatas.Count) - 1));
    }

    private static PlayerItems OneOfEach(IEnumerable<long> ids)
    {
        var items = new PlayerItems();
        items.Items.AddRange(ids.Select(id => new PlayerItem { Id = id, Value = 1 }));
        return items;
    }
}
