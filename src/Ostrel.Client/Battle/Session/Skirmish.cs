using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Matches;

namespace Ostrel.Client.Battle;

/// <summary>One ship of a skirmish. Without a place it takes the next start point of its side.</summary>
/// <param name="Ship">Key name of the ship type.</param>
public sealed record SkirmishShip(string Ship, Vector3? At = null, float Heading = 0)
{
    /// <summary>Key names of the consumables on board, and of components in place of those that she is delivered with.</summary>
    public string[] Supplies { get; init; } = [];

    public static implicit operator SkirmishShip(string ship) => new(ship);
}

/// <param name="Allies">The first is the player's own ship.</param>
public sealed record SkirmishSetup(string Map, SkirmishShip[] Allies, SkirmishShip[] Enemies)
{
    /// <summary>A robot drives the player's ship too.</summary>
    public bool IsAutoCombat { get; init; }

    /// <summary>Off: the robots lie still, as targets.</summary>
    public bool RobotsThink { get; init; } = true;

    public long Seconds { get; init; } = 480;

    /// <summary>The grade whose start points are used; by default that of a side's best ship.</summary>
    public long? Grade { get; init; }

    /// <summary>Key name of the mode whose rules decide who wins.</summary>
    public string Mode { get; init; } = "regular";

    /// <summary>Makes this the battle that the next battle scene plays.</summary>
    public void Prepare()
    {
        BattleManager.Mode = BattleManager.BattleMode.Skirmish;
        BattleManager.IsAutoCombat = IsAutoCombat;
        BattleSession.Current.Skirmish = this;
        OnlineManager.ShareManager().BattleData = new OnlineManager.Battle { FieldKeyname = Map, Mode = Mode };
    }
}

/// <summary>Runs a match against robots without a server: spawns both sides, and scores and ends it by the server's rules.</summary>
[Single]
public sealed class Skirmish : Component
{
    private const long FirstRobotId = -100;
    private const double ScorePeriod = 0.2;

    private BattleManager _battle = null!;
    private long _nextRobotId = FirstRobotId;

    public bool IsOver { get; private set; }

    /// <summary>Null unless a skirmish runs.</summary>
    public Referee? Referee { get; private set; }

    /// <summary>The camp that won; 0 for a draw.</summary>
    public long Winner { get; private set; }

    protected override void OnStarted()
    {
        if (BattleManager.Mode != BattleManager.BattleMode.Skirmish || BattleSession.Current.Skirmish is not { } setup)
            return;
        _battle = BattleManager.Current;
        _battle.RestTime = setup.Seconds + 1;
        List<Action> spawns = [.. Register(setup.Allies, BattleManager.AlliesCamp), .. Register(setup.Enemies, BattleManager.EnemiesCamp)];
        Referee = new Referee(RulesOf(setup), _battle.PlayerBattleDatas.Values.Select(static p => (p.OwnerPlayerId, p.Alliance)));
        spawns.ForEach(static spawn => spawn());
        if (!setup.RobotsThink)
            foreach (GameShip ship in _battle.GetAllShips())
                ship.Captain.Enabled = ship.Helm.Enabled = false;
        _battle.SinkReported.Add(report =>
        {
            Referee.Sink(report.UnderAtkPlayerId);
            CheckEnd();
        });
        Schedule(Score, after: ScorePeriod, every: ScorePeriod);
    }

    /// <summary>A sea that is not in the tables has no circles.</summary>
    private static MatchRules RulesOf(SkirmishSetup setup)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["SelectMatchRules"], new { mode = setup.Mode, field = setup.Map });
        return row is null ? new MatchRules() : MatchRules.Read(row);
    }

    private static PlayerShip Equip(SkirmishShip entry, long playerId)
    {
        ShipProto type =
            GameDataManager.ShareManager.GetShipProto(entry.Ship) ?? throw new ArgumentException($"There is no ship {entry.Ship}");
        var ship = new PlayerShip
        {
            PlayerId = playerId,
            PiShipId = type.ShipProtoId,
            Status = ShipStatus.Normal,
            Components = type.GetInitialComponents(),
        };
        foreach (Item item in entry.Supplies.Select(static key => ItemManager.ItemDictionaryByKey[key]))
        {
            if (type.CanEquipItemList.Contains(item))
                ship.Components.SetInuseComponent(item.SubFaimilyId, item.Id);
            else
                ship.ConsumeSlots.Add(new PlayerShipConsumeSlot { Index = ship.ConsumeSlots.Count, ConsumeItemId = item.Id });
        }
        return ship;
    }

    /// <summary>Ships ask who is friend or foe when they spawn, so all players are registered first.</summary>
    private IEnumerable<Action> Register(SkirmishShip[] side, long camp)
    {
        long grade =
            BattleSession.Current.Skirmish!.Grade ?? side.Max(entry => GameDataManager.ShareManager.GetShipProto(entry.Ship)?.Stars) ?? 1;
        foreach ((int index, SkirmishShip entry) in side.Index())
        {
            bool isPlayer = camp == BattleManager.AlliesCamp && index == 0;
            long id = isPlayer ? _battle.LocalPlayerId : _nextRobotId--;
            PlayerShip ship = Equip(entry, id);
            _battle.AddBattleReportItem(
                new BattleReportItem
                {
                    PlayerId = id,
                    Name = isPlayer ? UserData.Instance.Info?.Name : RobotName(FirstRobotId - id),
                    Alliance = camp,
                    BattlePlayerShip = GameDataManager.ConstructBattlePlayerShip(ship),
                }
            );
            (Vector3 at, float heading) = entry.At is { } place ? (place, entry.Heading) : StartOf(camp, grade, index);
            yield return () => _battle.CreateShip(id, ship.PiShipId, at, Angles.ToRotation(0, heading));
        }
    }

    private static string? RobotName(long number) =>
        GameTables.Rows("SelectBattleRobots").Select(row => row.GetString("i18n_name")).ElementAtOrDefault((int)number);

    private (Vector3, float) StartOf(long camp, long grade, int index)
    {
        StartPoint start = Engine.Singles.Need<SeaMap>().Starts((int)camp, (int)grade)[index];
        return (start.Position, start.Yaw);
    }

    private void Score()
    {
        if (Referee!.Advance(ScorePeriod))
            _battle.CaptureChanged.Raise(Referee.Describe(OnlineManager.ServerNowTimestamp));
        CheckEnd();
    }

    private void CheckEnd()
    {
        if (IsOver || Referee!.Verdict is null && _battle.RestTime > 0)
            return;
        IsOver = _battle.IsBattleEnd = true;
        Winner = Referee.Standing.Winner;
        _battle.StopCountdown();
        _battle.StopBehaviorTreeTick();
        _battle.StopAllShipFireAndMove();
        Unschedule(Score);
    }
}
