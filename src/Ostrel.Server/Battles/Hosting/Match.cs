using Hawser;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;

namespace Ostrel.Server.Battles;

/// <summary>
/// One match from the invitation to its verdict. Socket threads and its timer enter through this class, one at a time under its lock;
/// nothing below it is thread-safe, and nothing below it knows the store.
/// </summary>
public sealed partial class Match : IDisposable
{
    /// <summary>Milliseconds. The fight starts without those who are not ready in time; without anybody it is cancelled.</summary>
    private const long LoadingTime = 40_000,
        JoiningTime = 90_000,
        Countdown = 7000;

    /// <summary>Milliseconds. With no client connected nothing moves, so the match ends unless one comes back.</summary>
    private const long LongestAbsence = 60_000;

    private const long TickPeriod = 200,
        PacePeriod = 2000;

    /// <summary>Milliseconds. Ticks come so late only when this machine slept, or when its clock was set.</summary>
    private const long LongestGap = 10_000;

    /// <summary>After the end clients report how far they sailed, and leave three seconds later.</summary>
    private const long LastReports = 1000,
        Linger = 10_000;

    private readonly Lock _lock = new();
    private readonly ZonedClock _clock;
    private readonly Channel _channel;
    private readonly NetworkObjects _objects;
    private readonly Handovers _handovers;
    private readonly Combat _combat;
    private readonly string _password = Secrets.New();
    private long _openedAt;
    private ITimer? _timer;
    private Action? _ended;
    private bool _isClosed;
    private long _timedAt,
        _tickedAt,
        _paceAt,
        _attendedAt,
        _endedAt;

    internal Match(long id, Roster roster, RuleTables tables, ZonedClock clock, int seed)
    {
        Id = id;
        Mode = roster.Mode;
        Field = roster.Field;
        _clock = clock;
        _openedAt = clock.UnixNow;
        var rules = new BattleRules(tables, clock, new Random(seed));
        List<PlayerBattleData> everybody = [];
        _channel = new Channel([.. roster.Entries.Select(entry => new Seat(entry, rules, everybody))]);
        _objects = new NetworkObjects(_channel);
        Referee = new Referee(Field.Rules, Seats.Select(seat => (seat.Id, seat.Side)));
        _combat = new Combat(_channel, rules, Referee, Field.Rules.Circles, new Random(~seed));
        _handovers = new Handovers(_channel, _combat);
        foreach (Seat seat in Seats)
            Scene.Register(seat, _objects);
    }

    /// <summary>The battle instance id.</summary>
    public long Id { get; }

    public int ChannelId => (int)(Id & int.MaxValue);
    public MatchMode Mode { get; }
    public MatchField Field { get; }
    public IReadOnlyList<Seat> Seats => _channel.Seats;
    public IReadOnlyList<Seat> People => _channel.People;
    public Referee Referee { get; }

    /// <summary>Null until the clients are ready. After the end it has the true time of the end.</summary>
    public ChannelItemSchedule? Schedule { get; private set; }

    /// <summary>Null until the end, and for a match that was cancelled.</summary>
    public Verdict? Verdict { get; private set; }

    public bool IsOver => _endedAt != 0;

    internal long LatestEnd => _openedAt + JoiningTime + Countdown + Field.Length;

    private long Now => _clock.UnixNow;

    /// <summary>A client opens the fight up to a second early.</summary>
    private bool IsFighting => !IsOver && Schedule is { } schedule && Now >= schedule.StartAt - 1000;

    /// <summary>Sinks a ship as if by the guns of another, for tests and tours. The next tick ends the match if that decides it.</summary>
    public void Sink(long playerId, long byPlayerId)
    {
        using Turn turn = Enter();
        if (!IsOver)
            _combat.Destroy(_channel.Find(playerId)!, _channel.Find(byPlayerId)!);
    }

    /// <summary>Lets one player sink all enemies that are left, likewise.</summary>
    public void WinBy(long playerId)
    {
        foreach (Seat enemy in Seats.Where(seat => seat.Side != _channel.Find(playerId)!.Side))
            Sink(enemy.Id, playerId);
    }

    public void Dispose()
    {
        using Turn turn = Enter();
        (_ended, _endedAt) = (null, IsOver ? _endedAt : Now);
        _timer?.Dispose();
        foreach (Seat seat in _channel.People)
            Disconnect(seat);
    }

    /// <param name="ended">Called once, outside the lock. Seats and verdict no longer change by then.</param>
    internal void Start(Action ended)
    {
        using Turn turn = Enter();
        var period = TimeSpan.FromMilliseconds(TickPeriod);
        (_ended, _timer) = (ended, _clock.Time.CreateTimer(_ => OnTimer(), null, period, period));
    }

    /// <summary>The match as one player may see it: with his own token and nobody else's.</summary>
    internal GameGo Invite(long playerId, ServerInfo relay)
    {
        var go = new GameGo
        {
            Server = relay,
            Channel = new ChannelItem
            {
                ChannelId = ChannelId,
                BattleId = Field.BattleId,
                BattleInstanceId = Id,
                GameMode = Mode.Key,
                Password = _password,
                Schedule = Schedule,
                ReadyAt = (Schedule is null ? _openedAt : Now) + LoadingTime,
                CloseAt = Schedule?.EndAt ?? _openedAt + JoiningTime,
            },
        };
        foreach (Seat seat in Seats)
        {
            BattlePlayer player = seat.Player;
            if (seat.Id == playerId)
                (player = WireMessage.Decode<BattlePlayer>(player.ToBytes())).Token = seat.Token;
            go.MatchedPlayers.Add(player);
        }
        return go;
    }

    internal bool IsExpecting(long playerId) => !IsOver && _channel.Find(playerId) is { HasQuit: false };

    internal void AcknowledgeGo(long playerId) => _channel.Find(playerId)!.HasAcknowledged = true;

    /// <summary>The player has a new client, which must be told of the match if there is still something to do for him.</summary>
    internal void ForgetClient(long playerId)
    {
        if (_channel.Find(playerId) is { Ship.IsSunk: false } seat)
            seat.HasAcknowledged = false;
    }

    internal bool AwaitsAcknowledgement(long playerId) => IsExpecting(playerId) && _channel.Find(playerId) is { HasAcknowledged: false };

    internal bool IsExpecting(long playerId, long shipId) => IsExpecting(playerId) && _channel.Find(playerId)!.Ship.PlayerShipId == shipId;

    /// <summary>The player has gone on to another match.</summary>
    internal void Dismiss(long playerId)
    {
        using Turn turn = Enter();
        Seat seat = _channel.Find(playerId)!;
        Quit(seat);
        Disconnect(seat);
    }

    private Turn Enter()
    {
        var turn = new Turn(this);
        NoticeGap(Now);
        return turn;
    }

    /// <summary>After a sleep a client may be back before the next tick, and must not hear that the match is over.</summary>
    private void NoticeGap(long now)
    {
        if (_timedAt != 0 && !IsOver && Math.Abs(now - _timedAt) > LongestGap)
            GoOnAfter(now - _timedAt);
        _timedAt = now;
    }

    private void OnTimer()
    {
        Action? ended = null;
        using (Enter())
        {
            try
            {
                Tick(Now);
            }
            catch (Exception error)
            {
                Log.Default.ErrorFormat("Battle {0} failed and is cancelled: {1}", Id, error);
                End(null);
            }
            _isClosed = IsOver && (Now >= _endedAt + LastReports || !Array.Exists(_channel.People, seat => seat.IsPresent));
            if (_isClosed)
                (ended, _ended) = (_ended, null);
        }
        ended?.Invoke();
        if (IsOver && Now > _endedAt + Linger)
            Dispose();
    }

    private void Tick(long now)
    {
        if (IsOver)
            return;
        DropSilentClients();
        Array.ForEach(_channel.People, Admit);
        _handovers.Tick(now);
        bool isDeserted = Array.TrueForAll(_channel.People, seat => seat.HasQuit);
        if (Array.Exists(_channel.People, seat => seat.IsPresent))
            _attendedAt = now;

        if (Schedule is not { } schedule)
        {
            if (isDeserted || now > _openedAt + JoiningTime)
                End(null);
            else
                StartIfReady();
        }
        else if (isDeserted || now > _attendedAt + LongestAbsence)
            End(Referee.Verdict ?? Forfeit());
        else
        {
            if (now >= schedule.StartAt)
                Fight(Math.Min(now, schedule.EndAt));
            if (Referee.Verdict is not null || now >= schedule.EndAt)
                End(Referee.Standing);
        }
    }

    /// <summary>Nobody could play while the server slept: the match goes on where it stood.</summary>
    private void GoOnAfter(long gap)
    {
        _openedAt += gap;
        _attendedAt += gap;
        _tickedAt += gap;
        _paceAt += gap;
        // Submarines count their air by the clock, from when they were last told where they are.
        foreach (Seat seat in Seats)
            seat.Ship.SetUnderWater(seat.Ship.UnderWater);
        if (Schedule is not { } schedule)
            return;
        schedule.StartAt += gap;
        schedule.EndAt += gap;
        schedule.LockShipAt += gap;
        _channel.SendAll(HawserPacket.Packet.UpdateScheduleNotify, schedule);
    }

    private void StartIfReady()
    {
        Seat[] expected = Array.FindAll(_channel.People, seat => !seat.HasQuit);
        int ready = expected.Count(seat => seat is { IsReady: true, IsPresent: true });
        if (Schedule is not null || ready == 0 || ready < expected.Length && Now < _openedAt + LoadingTime)
            return;
        _attendedAt = Now;
        long start = _tickedAt = _paceAt = Now + Countdown;
        Schedule = new ChannelItemSchedule
        {
            StartAt = start,
            EndAt = start + Field.Length,
            LockShipAt = start + Field.Length,
        };
        _handovers.Begin();
        _channel.SendAll(HawserPacket.Packet.UpdateScheduleNotify, Schedule);
        _combat.Begin();
    }

    private void Fight(long now)
    {
        double seconds = Math.Max(0, now - _tickedAt) / 1000.0;
        _combat.Tick(seconds);
        bool isChanged = Referee.Advance(seconds);
        _tickedAt = now;
        // Half a period of tolerance keeps the timer's jitter from delaying every other tick.
        bool isPaceDue = now + TickPeriod / 2 >= _paceAt;
        if (isChanged)
            _channel.SendAll(HawserPacket.Packet.CaptureNotify, Referee.Describe(now));
        if (!isPaceDue)
            return;
        _paceAt = Math.Max(_paceAt + PacePeriod, now + PacePeriod / 2);
        _channel.SendAll(HawserPacket.Packet.GameTick);
    }

    /// <summary>Everybody has left. A side that was deserted loses; otherwise the match counts as it stands.</summary>
    private Verdict Forfeit()
    {
        foreach (Seat seat in _channel.People)
            seat.HasDeserted |= !seat.HasQuit && !seat.Ship.IsSunk;
        return _channel.People.Where(seat => seat.HasDeserted).Select(seat => seat.Side).Distinct().ToArray() is [var deserted]
            ? new Verdict(Winner: 3 - deserted)
            : Referee.Standing;
    }

    private void End(Verdict? verdict)
    {
        (Verdict, _endedAt) = (verdict, Now);
        foreach (Seat seat in _channel.People)
        {
            seat.MissedTheEnd = !seat.HasQuit && (!seat.IsPresent || verdict is null);
            seat.HasDeserted |= !seat.IsReady;
            // His client may be away, and does not know of the way that a robot has sailed.
            seat.Tally.CountVoyage((long)(seat.Sailed / Seat.Kilometre));
        }
        if (verdict is null)
            return;
        Schedule!.EndAt = Schedule.LockShipAt = Math.Min(Schedule.EndAt, _endedAt);
        _combat.End();
        _channel.SendAll(HawserPacket.Packet.CaptureNotify, Referee.Describe(_endedAt));
        _channel.SendAll(HawserPacket.Packet.EndNotify, Schedule);
    }

    /// <summary>Holds the lock, and sends what has gathered before it lets go.</summary>
    private readonly ref struct Turn
    {
        private readonly Match _match;

        public Turn(Match match) => (_match = match)._lock.Enter();

        public void Dispose()
        {
            try
            {
                _match._channel.Flush();
            }
            finally
            {
                _match._lock.Exit();
            }
        }
    }
}
