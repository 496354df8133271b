/*
 * Plays one match so that it ends as a drawn Outcome says. Fight queues the player, joins through
 * a Fighter, lets the battle's time pass, captures circles and then calls Decide, unless the match
 * already has a verdict. Decide splits the damage among the ships and names the winner, and Damage
 * sends single hits until the victim's durability is low enough. The code works on both ends:
 * packets go through the fighter, while seats, sinkings and the clock are reached directly in the
 * server's objects.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using Ostrel.Server.Battles;
using Ostrel.Server.Tests;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Career.Bench;

/// <summary>
/// Fights a match over the relay to a given outcome: hits are reported, the server works out what they do, and books the result. The
/// time that the battle takes passes on the server's clock.
/// </summary>
internal sealed class ScriptedBattle(TestServer server, TestPlayer player, Random random)
{
    /// <summary>A client is dropped after 12 s of silence.</summary>
    private const double LongestStep = 8;

    private const double CaptureSeconds = 40;
    /// <summary>
    /// Ends the loop in Damage when the hits do not bring the durability down far enough.
    /// </summary>
    private const int MostHits = 1000;

    private static readonly BattleShipBodyType[] s_bodies = Enum.GetValues<BattleShipBodyType>();

    /// <returns>The summary, or why the server does not let him fight.</returns>
    public (BattleSummarize? Summary, string? Refusal) Fight(long mode, PlayerShip ship, Outcome outcome)
    {
        // Old pushes are taken away before queueing, so that the GameGo and BattleSummarize
        // fetched below are those of this match.
        player.TakePushes();
        GameQueueResponse queued = player.Call<GameQueueResponse>(
            "Game.Queue",
            new GameQueueRequest { ModeId = mode, PlayerShipId = ship.Id }
        );
        if (!queued.Success)
            return (null, queued.Error);
        server.Time.Advance(TimeSpan.FromSeconds(1));
        using var fighter = new Fighter(player, player.Push<GameGo>());
        fighter.Join();
        // The time for captures is taken off here because the loop below spends it: 300 s with two
        // captures is 8 + 220 s now and 2 × 40 s later. Max keeps a short battle with many
        // captures from going below the 8 s.
        Pass(fighter, 8 + Math.Max(0, outcome.Seconds - outcome.Captures * CaptureSeconds));
        Match match = server.Server.World.Get<Matches>().Of(player.Id)!;
        foreach (CircleRule circle in match.Field.Rules.Circles.Take(outcome.Captures))
        {
            fighter.SailTo(circle.Place.X, circle.Place.Z);
            fighter.Send(BattlePacket.CaptureEnter, new CapturePacket { CaptureAreaNumber = circle.Number });
            Pass(fighter, CaptureSeconds);
        }
        // The match may have been decided while time passed; the scripted damage is then left out.
        if (match.Verdict is null)
            Decide(match, fighter, outcome);
        // The match ends with one tick, and is booked by another.
        Pass(fighter, 0.4);
        Pass(fighter, 1.4);
        BattleSummarize summary = player.Push<BattleSummarize>();
        player.Do("Game.AckSummarize", summary.BattleInstanceId);
        return (summary, null);
    }

    private void Decide(Match match, Fighter fighter, Outcome outcome)
    {
        Seat own = match.Seats.First(seat => seat.Id == player.Id);
        Seat[] enemies = [.. match.Seats.Where(seat => seat.Side != own.Side)];
        // Needs a second ship on the player's side, since First throws without one.
        Seat ally = match.Seats.First(seat => seat.Side == own.Side && seat != own);
        // Only ships that have met can hit each other.
        foreach (Seat seat in match.Seats)
            fighter.SailTo(1000, 1000, seat.Id);
        random.Shuffle(enemies);
        int sinks = Math.Min(outcome.Sinks, enemies.Length);
        // The player's part in each sinking, at most a whole ship. With 1.2 hulls and 2 sinkings
        // it is 0.6; the zero case avoids a division by zero.
        double ownShare = sinks == 0 ? 0 : Math.Min(1, outcome.Hulls / sinks);
        foreach (Seat victim in enemies.Take(sinks))
        {
            // Damage takes the total share lost, not an addition. For a part of 0.6 the ally first
            // brings the victim to 0.4 lost, then the player goes on to 0.95, and Sink finishes
            // her in his name. For a part of 1 the ally's target is 0 and he does not fire.
            Damage(fighter, ally, victim, 1 - ownShare);
            Damage(fighter, own, victim, 0.95);
            match.Sink(victim.Id, own.Id);
        }
        // What the sinkings did not use up goes to the survivors, at most 0.9 each so that they
        // stay afloat: 2.5 hulls with one sinking leave 1.5, spread as 0.9 and 0.6. Once the rest
        // is 0, no more hits are sent.
        double rest = outcome.Hulls - ownShare * sinks;
        foreach (Seat victim in enemies.Skip(sinks))
        {
            Damage(fighter, own, victim, Math.Min(rest, 0.9));
            rest -= Math.Min(rest, 0.9);
        }
        Damage(fighter, enemies[^1], own, outcome.Lost);
        if (outcome.Lost > 0.99)
            match.Sink(own.Id, enemies[^1].Id);
        // The winner is named by the id of one of its ships, an ally's or an enemy's.
        match.WinBy((outcome.IsVictory ? ally : enemies[^1]).Id);
    }

    /// <summary>Hits a ship until she has lost that share of her durability.</summary>
    private void Damage(Fighter fighter, Seat attacker, Seat victim, double share)
    {
        int[] planes = [.. attacker.Data.AllPlanes.Keys.Select(plane => (int)plane)];
        // The durability is read again before each hit, so the last one may overshoot the share.
        for (int hits = 0; hits < MostHits && 1 - (double)victim.Ship.Durability / victim.Ship.MaxDurability < share; hits++)
        {
            var hit = new UnderAttackPacket
            {
                AttackPlayerId = attacker.Id,
                UnderAttackPlayerId = victim.Id,
                AttackType = WeaponOf(attacker.Type.ShipType),
                Body = s_bodies[random.Next(s_bodies.Length)],
                RelativeVelocity = 20,
            };
            if (hit.AttackType == BattleAttackType.he_gun)
                hit.Data.AddRange([0, 0]);
            // Hits take turns among the attacker's planes: with three planes, hit 5 comes from
            // index 2. Ships without planes leave the launcher unset.
            if (planes.Length > 0)
                hit.WeaponLauncherId = planes[hits % planes.Length];
            fighter.Send(BattlePacket.UnderAttack, hit);
            fighter.Sync();
        }
    }

    /// <summary>
    /// Called for each hit, so a destroyer mixes her weapons, with a torpedo in about one hit of
    /// four.
    /// </summary>
    private BattleAttackType WeaponOf(string shipClass) =>
        shipClass switch
        {
            "submarine" => BattleAttackType.torpedo,
            "carrier" => BattleAttackType.plane_bomb,
            "destroyer" when random.Next(4) == 0 => BattleAttackType.torpedo,
            _ => BattleAttackType.he_gun,
        };

    /// <summary>
    /// Cuts the time into steps of at most LongestStep with a Sync before each, so that the client
    /// is not silent for too long. 20 s pass as 8, 8 and 4; zero or less gives just the closing
    /// Sync.
    /// </summary>
    private void Pass(Fighter fighter, double seconds)
    {
        for (; seconds > 0; seconds -= LongestStep)
        {
            fighter.Sync();
            server.Time.Advance(TimeSpan.FromSeconds(Math.Min(seconds, LongestStep)));
        }
        fighter.Sync();
    }
}
