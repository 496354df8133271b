/*
 * Turns a finished match into bookings and reports. The public Book judges and ranks every seat,
 * writes a line for each, and hands each person whose sortie is still open to the private Book,
 * which pays him and updates supplies, paint, merit or sprint, and archives. The real figures then
 * replace the basic ones in his line. Only when everyone is booked does a second pass give each
 * player a summary with all the lines and the best player's medals.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using Ostrel.Server.Seasons;
using Ostrel.Server.Ships;
using Ostrel.Server.World;
using Effect = Orvanta.Common.proto.BattleDamageEffect;

namespace Ostrel.Server.Battles;

/// <summary>Books a finished match for all its people in one transaction, and writes their summaries.</summary>
public sealed class Settlement(
    Paymaster paymaster,
    Supplies supplies,
    PaintShop paint,
    Archives archives,
    ReportOffice reports,
    SeasonOffice seasons,
    SprintRace sprint
)
{
    /// <summary>They count for the archives, but no medal shows them.</summary>
    private static readonly Effect[] s_withoutMedal = [Effect.mine_breakdown, Effect.fire_sink, Effect.water_seepage_sink];

    /// <summary>
    /// Needs a verdict, a schedule and at least one seat. A draw has no winners, so there the
    /// points decide the first place; on equal points people come before robots.
    /// </summary>
    public void Book(Transaction transaction, Match match)
    {
        // The best player is one of the winners.
        (Seat Seat, Performance Did)[] ranking =
        [
            .. match
                .Seats.Select(seat => (Seat: seat, Did: Judge(match, seat)))
                .OrderByDescending(entry => entry.Did.IsVictory)
                .ThenByDescending(entry => entry.Did.Points)
                .ThenByDescending(entry => entry.Seat.IsPerson),
        ];
        List<BriefBattlePlayerSummarize> lines = [];
        List<(Player Player, BattlePlayerSummarize Result)> booked = [];
        foreach ((Seat seat, Performance did) in ranking)
        {
            // The number of lines so far is the place, so the best player gets 0. The rate stays
            // at 1: spent energy does not show in these figures.
            BriefBattlePlayerSummarize line = Line(seat, place: lines.Count, paymaster.Basic(match.Mode, seat, did));
            lines.Add(line);
            // Closing removes the open entry before anything is paid, so a second booking of the
            // same match finds null and pays nothing. Robots and players already closed keep the
            // basic figures in their line.
            if (!seat.IsPerson || transaction[seat.Id].Get<Sorties>().Close(match.Id) is null)
                continue;
            BattlePlayerSummarize result = Book(transaction[seat.Id], match, seat, did);
            PlayerSummarizeRewards rewards = result.Rewards!;
            (line.ShipExperience, line.PlayerMerit) = (rewards.ShipExperience, result.Merit);
            (line.Experience, line.Merit) = (paymaster.Amount(rewards, "experience"), paymaster.Amount(rewards, "merit"));
            // Adds the bills back, so the line shows gold after the penalty but before costs: -300
            // with repair of 500 and wages of 100 reads 300.
            line.Gold = paymaster.Amount(rewards, "gold") + rewards.RepairShipGold + rewards.SailorSupplyGold;
            booked.Add((transaction[seat.Id], result));
        }

        var best = new MvpBattleInfo { PlayerId = ranking[0].Seat.Id };
        best.DamageEffects.AddRange(Medals(ranking[0].Seat).Where(medal => medal.Count > 0));
        // This needs a pass of its own, because each summary carries the lines of all players, and
        // those have their final figures only once everyone is booked.
        foreach ((Player player, BattlePlayerSummarize result) in booked)
        {
            var summary = new BattleSummarize
            {
                BattleInstanceId = match.Id,
                BattleId = match.Field.BattleId,
                Mode = match.Mode.Key,
                ChannelId = match.ChannelId,
                StartAt = match.Schedule!.StartAt,
                EndAt = match.Schedule.EndAt,
                SeasonId = seasons.Running.Id,
                Summarize = result,
                MvpInfo = best,
            };
            summary.BriefSummrizes.AddRange(lines);
            // The result screens read the player's items and ship, so those are pushed first.
            player.Items.PushChanges();
            reports.Add(player, summary);
        }
    }

    private static IEnumerable<BattleEffectInfo> Medals(Seat seat) =>
        seat.Tally.Effects.Where(info => !s_withoutMedal.Contains(info.Effect));

    /// <summary>A deserter has lost, whatever his side did without him.</summary>
    private static Performance Judge(Match match, Seat seat)
    {
        Verdict verdict = match.Verdict!.Value;
        // Winner 0 is a draw and has to be tested before the sides are compared, or the seats of
        // both sides would count as beaten.
        BattleResult result =
            seat.HasDeserted ? BattleResult.lose
            : verdict.Winner == 0 ? BattleResult.even
            : verdict.Winner == seat.Side ? (verdict.IsByCapture ? BattleResult.capture_win : BattleResult.win)
            : verdict.IsByCapture ? BattleResult.capture_lose
            : BattleResult.lose;
        Tally tally = seat.Tally;
        // 300 of 1200 durability left gives 0.75; the cast avoids integer division. The clamp
        // below keeps the repair bill between nothing and the type's full rate.
        double lost = 1 - (double)seat.Ship.Durability / seat.Ship.MaxDurability;
        return new Performance(
            result,
            tally.Hulls,
            tally.Totals.Sinks,
            match.Referee.Captures(seat.Id),
            tally[Effect.plane_sink].Count,
            Math.Clamp(lost, 0, 1)
        )
        {
            FriendlyHulls = tally.FriendlyHulls,
            HasDeserted = seat.HasDeserted,
        };
    }

    /// <summary>A robot's line shows what a player would have earned in its place.</summary>
    private static BriefBattlePlayerSummarize Line(Seat seat, int place, Earnings basic) =>
        new()
        {
            PlayerId = seat.Id,
            PlayerName = seat.Player.Name,
            Alliance = seat.Side,
            PiShipId = seat.Type.ShipProtoId,
            Damage = seat.Tally.Totals.Damage,
            Sinks = seat.Tally.Totals.Sinks,
            ShipExperience = (long)basic.ShipExperience,
            Gold = (long)basic.Gold,
            Experience = (long)basic.Experience,
            Score = place,
            VIPExperience = seat.Player.VipExperience,
            TeamNumber = seat.Player.TeamNumber,
        };

    private BattlePlayerSummarize Book(Player player, Match match, Seat seat, Performance did)
    {
        BattleStatisticInfo statistics = seat.Tally.Totals;
        // SunkAt is above 0 only for a ship that went down; others are timed to the end of the
        // match. Sunk at 190000 after a start at 10000 gives 180000, and a negative span counts as
        // 0.
        long lastMoment = seat.Tally.SunkAt > 0 ? seat.Tally.SunkAt : match.Schedule!.EndAt;
        statistics.BattleTime = Math.Max(0, lastMoment - match.Schedule!.StartAt);
        // OldExperience has to be read here, before Pay adds the battle's experience to the items.
        var result = new BattlePlayerSummarize
        {
            PlayerId = player.Id,
            BattlePlayerId = player.Id,
            PlayerName = seat.Player.Name,
            Alliance = seat.Side,
            PlayerShipId = seat.Ship.PlayerShipId,
            PiShipId = seat.Type.ShipProtoId,
            OldExperience = player.Items["experience"],
            VIPExperience = player.Info.VipExperience,
            FleetId = player.Info.FleetId,
            Result = did.Result,
            BattleStatistics = statistics,
            Sinks = statistics.Sinks,
            FirstBlood = statistics.FirstBlood > 0,
            HasTeam = seat.Player.TeamNumber != 0,
        };
        result.DamageEffects.AddRange(Medals(seat));

        // Comes first because it fills result.Rewards, which the merit award and the caller rely
        // on. Supplies follow, so automatic purchases meet the purse as pay and bills have left
        // it.
        paymaster.Pay(player, match.Mode, seat, did, result);
        supplies.UseUp(player, seat);
        paint.WearOff(player, seat.Player.BattlePlayerShip!.PlayerShip!);
        if (match.Mode.Key == MatchMode.Ranking)
            seasons.AwardMerit(player, did, result.Rewards!);
        else if (match.Mode.Key == MatchMode.Sprint)
            sprint.Book(player, did, result);
        // Read after any merit has been awarded, and in every mode, so the summary shows the
        // standing that the battle left.
        result.Merit = seasons.Standing(player).Merit;
        if (!match.Mode.IsArranged)
            archives.Record(player, match.Mode, seat, did, result);
        return result;
    }
}
