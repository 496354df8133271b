using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using Ostrel.Rules.Players;
using Ostrel.Server.Rooms;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>The queue. It is touched only within transactions, and changes once they are saved.</summary>
public sealed class Matchmaker(GameWorld world, MatchTables tables, Admission admission, Rosters rosters, Matches matches)
{
    private const int QueueScene = 102;

    private static readonly TimeSpan s_period = TimeSpan.FromMilliseconds(250);

    private readonly List<QueueEntry> _queue = [];
    private readonly HashSet<MatchMode> _changedModes = [];
    private ITimer? _timer;

    /// <summary>Not by the wall clock: set back, it would keep everybody waiting until it has caught up.</summary>
    private TimeSpan Now => world.Clock.Time.GetElapsedTime(0);

    /// <summary>Queues a player. Who waits with his team already goes on waiting with it.</summary>
    /// <param name="battleId">0 for any map.</param>
    /// <exception cref="Refusal">He may not fight.</exception>
    public GameQueueResponse Enqueue(Player player, long modeId, long battleId, long shipId)
    {
        if (!tables.Modes.TryGetValue(modeId, out MatchMode? mode))
            throw new Refusal("server_mode_closed");
        // The request is repeated after a reconnect, and may have been matched meanwhile.
        bool waitsInTeam = _queue.Exists(queued =>
            queued.Mode == mode
            && queued.Members.Count > 1
            && queued.Members.Any(member => member.PlayerId == player.Id && member.ShipId == shipId)
        );
        return waitsInTeam || matches.SendBack(player, shipId)
            ? Accepted(mode, _queue)
            : Enqueue(player.Transaction, mode, battleId, [admission.Check(player, mode, shipId)]);
    }

    /// <summary>Queues players for one side of the same match. They leave the queue where they were in it before, and those who were with them.</summary>
    public GameQueueResponse Enqueue(Transaction transaction, MatchMode mode, long battleId, IReadOnlyList<Entrant> members)
    {
        if (mode.IsArranged)
            throw new Refusal("server_mode_closed");
        if (members.Count > mode.Most || battleId != 0 && !mode.Fields.Any(field => field.BattleId == battleId))
            throw new Refusal(Constants.PlayerQueueGameFailed);
        if (members.CountBy(member => member.Type.ShipType).Any(ships => ships.Value > mode.ClassLimits[ships.Key]))
            throw new Refusal("server_ship_barred");
        HashSet<long> ids = [.. members.Select(static member => member.PlayerId)];
        QueueEntry[] earlier = [.. _queue.Where(queued => queued.Members.Any(IsMeant))];
        var entry = new QueueEntry(mode, battleId, members, earlier.FirstOrDefault(queued => queued.Mode == mode)?.Since ?? Now);
        foreach (QueueEntry left in earlier.Where(queued => !queued.Members.All(IsMeant)))
            Dequeue(transaction, left, left.Members.First(IsMeant).PlayerId);
        transaction.Work.AfterCommit(() =>
        {
            foreach (Entrant member in members)
                world.Get<RoomOffice>().Leave(member.PlayerId);
            Change(earlier, entry);
        });
        return Accepted(mode, _queue.Except(earlier).Append(entry));

        bool IsMeant(Entrant queued) => ids.Contains(queued.PlayerId);
    }

    /// <summary>A player's link is back, and his team may have been queued while it was dead.</summary>
    public void Resume(Player player)
    {
        if (player.Info.SceneId != QueueScene && _queue.Find(queued => queued.Has(player.Id)) is { Members.Count: > 1 } team)
            player.Push(Commands.Team.BeginQueue, Accepted(team.Mode, _queue));
    }

    /// <summary>Takes a player out of the queue. The first of a team takes the others with him; without any other they wait on.</summary>
    public void Dequeue(Player player)
    {
        if (_queue.Find(queued => queued.Has(player.Id)) is { } entry)
            Dequeue(player.Transaction, entry, player.Id);
    }

    private void Dequeue(Transaction transaction, QueueEntry entry, long playerId)
    {
        bool isLeader = entry.Members[0].PlayerId == playerId;
        Entrant[] others = [.. entry.Members.Where(member => member.PlayerId != playerId)];
        foreach (Entrant other in others)
            transaction[other.PlayerId].Push(Commands.Team.CancelQueue, new CancelQueueResponse { Id = playerId, Leader = isLeader });
        transaction.Work.AfterCommit(() => Change([entry], isLeader ? null : entry with { Members = others }));
    }

    private void Change(QueueEntry[] removed, QueueEntry? added = null)
    {
        _queue.RemoveAll(removed.Contains);
        if (added is not null)
            _queue.Add(added);
        if (_queue.Count > 0)
            _timer ??= world.Clock.Time.CreateTimer(_ => OnTimer(), null, s_period, s_period);
        else
        {
            _timer?.Dispose();
            _timer = null;
        }
        _changedModes.UnionWith(removed.Append(added).OfType<QueueEntry>().Select(entry => entry.Mode));
    }

    private GameQueueResponse Accepted(MatchMode mode, IEnumerable<QueueEntry> queue) =>
        new() { Success = true, BattleMatchStatisticsBytes = Count(mode, queue).ToBytes() };

    private BattleMatchStatistics Count(MatchMode mode, IEnumerable<QueueEntry> queue)
    {
        ILookup<string, Entrant> waiting = queue
            .Where(entry => entry.Mode == mode)
            .SelectMany(entry => entry.Members)
            .ToLookup(member => member.Type.ShipType);
        var statistics = new BattleMatchStatistics();
        statistics.PisfShips.AddRange(
            world
                .Tables.Catalogue.SubFamilies.Values.Where(family => mode.ClassLimits.GetValueOrDefault(family.KeyName) > 0)
                .Select(family => new Option { Id = family.Id, Value = waiting[family.KeyName].Count() })
        );
        return statistics;
    }

    private void OnTimer()
    {
        // The second transaction fails too once the server has stopped.
        if (!matches.Transact(MakeMatches) && !matches.Transact(TurnAllAway))
            _timer?.Dispose();
    }

    /// <summary>After a failure nobody is left waiting for a match that would fail again.</summary>
    private void TurnAllAway(Transaction transaction)
    {
        foreach (Entrant member in _queue.SelectMany(entry => entry.Members))
            transaction[member.PlayerId].Push(Commands.Game.Down, new GameDown { Error = Constants.PlayerQueueGameFailed });
        transaction.Work.AfterCommit(() => Change([.. _queue]));
    }

    private void MakeMatches(Transaction transaction)
    {
        List<QueueEntry> waiting = [.. _queue.Where(entry => !entry.Members.Any(IsAway)).OrderBy(entry => entry.Since)];
        waiting.ForEach(static entry => entry.AwaySince = null);
        // A client that has lost its link queues again when it is back. If that takes long, its mate is told.
        foreach (QueueEntry entry in _queue.Where(entry => entry.Members.Any(IsAway)))
            if ((Now - (entry.AwaySince ??= Now)).TotalSeconds >= MatchRules.SecondsToReturn)
                Dequeue(transaction, entry, entry.Members.First(IsAway).PlayerId);
        List<QueueEntry> done = [];
        while (waiting.Count > 0)
        {
            var lineup = new Lineup(waiting[0], world.Random.Next(2));
            waiting = [.. waiting.Skip(1).Where(entry => !lineup.TryAdd(entry))];
            if (!IsDue(lineup))
                continue;
            QueueEntry[] barred = [.. lineup.Entries.Where(entry => !StillQualifies(transaction, entry))];
            if (barred.Length == 0)
                matches.Open(transaction, rosters.Draw(transaction, lineup));
            done.AddRange(barred.Length == 0 ? lineup.Entries : barred);
        }
        PushCounts(transaction);
        if (done.Count > 0)
            transaction.Work.AfterCommit(() => Change([.. done]));
    }

    /// <summary>Once a round at most, so that a client which keeps queueing cannot flood the others.</summary>
    private void PushCounts(Transaction transaction)
    {
        foreach (MatchMode mode in _changedModes)
        {
            BattleMatchStatistics counts = Count(mode, _queue);
            foreach (Entrant member in _queue.Where(entry => entry.Mode == mode).SelectMany(entry => entry.Members))
                transaction[member.PlayerId].Push(Commands.Game.MatchStatistics, counts);
        }
        _changedModes.Clear();
    }

    private bool IsAway(Entrant member) => !world.People.IsAvailable(member.PlayerId);

    /// <summary>Waiting makes sense only while somebody is in port who could still come.</summary>
    private bool IsDue(Lineup lineup) =>
        lineup.IsFull
        || (Now - lineup.First.Since).TotalMilliseconds >= lineup.Mode.Wait
        || world.Online.All(session => matches.IsFighting(session.PlayerId) || _queue.Exists(entry => entry.Has(session.PlayerId)));

    /// <summary>The ship may have been sold, or the fuel spent, during the wait.</summary>
    private bool StillQualifies(Transaction transaction, QueueEntry entry)
    {
        try
        {
            foreach (Entrant member in entry.Members.Where(member => !CaptainIds.IsComputer(member.PlayerId)))
                admission.Check(transaction[member.PlayerId], entry.Mode, member.ShipId);
            return true;
        }
        catch (Refusal refusal)
        {
            foreach (Entrant member in entry.Members)
                transaction[member.PlayerId].Push(Commands.Game.Down, new GameDown { Error = refusal.Message });
            return false;
        }
    }
}
