using System.Collections.Concurrent;
using Orvanta.Common.proto;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>
/// The running matches, and the only place where they meet the store: one transaction opens a match and one books it. A transaction may
/// take a match's lock, so no match starts a transaction while it holds its own.
/// </summary>
public sealed class Matches(GameWorld world, MatchTables tables, FuelTank tank, Settlement settlement)
{
    private readonly ConcurrentDictionary<long, Match> _running = new();

    /// <summary>The latest running match of each player.</summary>
    private readonly ConcurrentDictionary<long, Match> _byPlayer = new();

    private readonly Lock _background = new();
    private bool _isStopped;

    public ICollection<Match> Running => _running.Values;

    public Match? Of(long playerId) => _byPlayer.GetValueOrDefault(playerId);

    public bool IsFighting(long playerId) => Of(playerId)?.IsExpecting(playerId) == true;

    /// <summary>Takes the people's fuel, locks their ships and sends them to the relay.</summary>
    public Match Open(Transaction transaction, Roster roster)
    {
        Roster.Entry[] people = [.. roster.Entries.Where(entry => entry.Player.Id > 0)];
        long id = transaction[people[0].Player.Id].NewId();
        var match = new Match(id, roster, tables.Rules, world.Clock, world.Random.Next());
        foreach (Roster.Entry entry in people)
        {
            Player player = transaction[entry.Player.Id];
            long shipId = entry.Player.BattlePlayerShip!.PlayerShip!.Id;
            tank.Spend(player, roster.Mode.Fuel);
            player.Get<Sorties>().Begin(world.Calendar.Today, roster.Mode, id, shipId);
            LockShip(player, shipId, match.LatestEnd);
        }
        transaction.Work.AfterCommit(() =>
        {
            _running[id] = match;
            foreach (long playerId in people.Select(entry => entry.Player.Id))
            {
                Of(playerId)?.Dismiss(playerId);
                _byPlayer[playerId] = match;
            }
            match.Start(ended: () => Close(match));
        });
        foreach (Roster.Entry entry in people)
            PushGo(transaction[entry.Player.Id], match);
        return match;
    }

    /// <returns>False when that is not the player's match.</returns>
    public bool AcknowledgeGo(long playerId, int channelId)
    {
        if (Of(playerId) is not { } match || match.ChannelId != channelId)
            return false;
        match.AcknowledgeGo(playerId);
        return true;
    }

    /// <summary>Pushes the player's match again if his client has not acknowledged it.</summary>
    public void RepeatGo(Player player)
    {
        if (Of(player.Id) is { } match && match.AwaitsAcknowledgement(player.Id))
            PushGo(player, match);
    }

    /// <summary>
    /// A client that queues with a ship that is fighting has lost her match, or was not ready for the push. It gets the match again.
    /// </summary>
    /// <returns>False when no match expects the player with that ship.</returns>
    public bool SendBack(Player player, long shipId)
    {
        if (Of(player.Id) is not { } match || !match.IsExpecting(player.Id, shipId))
            return false;
        PushGo(player, match);
        return true;
    }

    /// <summary>
    /// A player logs in. The client that he has now knows of no battle, and is notified of a running one when he reaches the hub.
    /// </summary>
    public void Arrive(Player player)
    {
        CancelLost(player);
        Of(player.Id)?.ForgetClient(player.Id);
    }

    /// <summary>Battles that the last run of the server left open never happened.</summary>
    /// <returns>Whether there were any.</returns>
    private bool CancelLost(Player player)
    {
        long[] lost = [.. player.Get<Sorties>().Open.Select(sortie => sortie.Battle).Where(battle => !_running.ContainsKey(battle))];
        foreach (long battle in lost)
            Cancel(player, battle);
        return lost.Length > 0;
    }

    /// <summary>A client is back after a lost link, and may still be in a battle that is gone.</summary>
    public void Resume(Player player)
    {
        bool hasMissedAnEnd = CancelLost(player) | world.Get<ReportOffice>().Repeat(player, battle: 0);
        if (hasMissedAnEnd && !IsFighting(player.Id))
            PushShutdown(player);
        RepeatGo(player);
    }

    /// <summary>Ends all matches without a result. Their players get their fuel and ships back at the next login.</summary>
    public void Stop()
    {
        lock (_background)
            _isStopped = true;
        foreach (Match match in Running)
            match.Dispose();
    }

    /// <summary>A transaction for a timer: it does nothing once the server has stopped, and a failure is logged.</summary>
    internal bool Transact(Action<Transaction> work)
    {
        lock (_background)
        {
            try
            {
                return !_isStopped
                    && world.Do(transaction =>
                    {
                        work(transaction);
                        return true;
                    });
            }
            catch (Exception error)
            {
                Log.Default.ErrorFormat("A match could not be opened or booked: {0}", error);
                return false;
            }
        }
    }

    private static void LockShip(Player player, long shipId, long until)
    {
        player.FindShip(shipId)?.UnlockAt = until;
        player.Push(Commands.Game.LockShip, new Option { Id = shipId, Value = until });
    }

    private static void PushShutdown(Player player) =>
        player.Push(Commands.Game.ChannelShutdown, new ProtoString { Text = "The battle is over" });

    private void PushGo(Player player, Match match) =>
        player.Push(Commands.Game.Go, match.Invite(player.Id, world.Get<RelayServer>().AddressFor(player)));

    private void Close(Match match)
    {
        if (match.Verdict is null || !Transact(transaction => Conclude(transaction, match, isBooked: true)))
            Transact(transaction => Conclude(transaction, match, isBooked: false));
        _running.TryRemove(match.Id, out _);
        foreach (Seat seat in match.People)
            _byPlayer.TryRemove(new(seat.Id, match));
    }

    private void Conclude(Transaction transaction, Match match, bool isBooked)
    {
        foreach (Seat seat in match.People)
        {
            Player player = transaction[seat.Id];
            // The relay could not notify him.
            if (seat.MissedTheEnd)
                PushShutdown(player);
            if (isBooked)
                LockShip(player, seat.Ship.PlayerShipId, match.Schedule!.EndAt);
            else
                Cancel(player, match.Id);
        }
        if (isBooked)
            settlement.Book(transaction, match);
    }

    private void Cancel(Player player, long battle)
    {
        Sorties sorties = player.Get<Sorties>();
        if (sorties.Close(battle) is not { } sortie)
            return;
        if (sorties.Fought.GetValueOrDefault(sortie.ModeId) > 0)
            sorties.Fought[sortie.ModeId]--;
        tank.Add(player, sortie.Fuel);
        if (sortie.Item != 0)
            player.Items.Add(sortie.Item, 1, ItemChangedReason.ReasonUseItem);
        LockShip(player, sortie.ShipId, 0);
    }
}
