/*
 * Sets up a small battle for the rule tests, with time and chance under the test's control. The
 * constructor joins the rule tables, a fake clock and the Dice into BattleRules and then adds the
 * two players. With, in ShipSetUp, gives a ship the properties that a case needs, and Hit and
 * Status act from Us upon Them. Time moves through Pass, and random numbers come from Dice, so the
 * same test gives the same numbers each run.
 */
using Microsoft.Extensions.Time.Testing;
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Rules.Tests;

/// <summary>Two ships on two sides, at noon of the server's zone, with a clock that the test moves and draws that it chooses.</summary>
public sealed class TestBattle
{
    /// <summary>Shells meet armour in property 79; the body coefficient of every part is 0.5 to 1.</summary>
    public const string Config = """
        {
          "gun": {
            "armorBody": { "armorPropertyId": 79, "bodyCoeff": [0.5, 1], "debuffs": ["debuff_fire", "debuff_gun_breakdown"] },
            "normalBody": { "armorPropertyId": 79, "bodyCoeff": [0.5, 1], "debuffs": ["debuff_fire"] },
            "topBody": { "armorPropertyId": 79, "bodyCoeff": [0.5, 1, 2], "debuffs": [] }
          },
          "torpedo": {
            "armorBody": { "bodyCoeff": [0.5, 1], "debuffs": ["debuff_water_seepage"] },
            "normalBody": { "bodyCoeff": [0.5, 1], "debuffs": [] },
            "topBody": { "bodyCoeff": [0.5, 1], "debuffs": [] }
          },
          "plane_bomb": {
            "armorBody": { "armorPropertyId": 79, "bodyCoeff": [0.5, 1], "debuffs": [] },
            "normalBody": { "armorPropertyId": 79, "bodyCoeff": [0.5, 1], "debuffs": [] },
            "topBody": { "armorPropertyId": 79, "bodyCoeff": [0.5, 1], "debuffs": [] }
          },
          "collision": {
            "coefficient": [2, 1.9, 30], "submarine": 1, "destroyer": 1, "cruiser": 1, "battleship": 0.5,
            "debuffs": ["debuff_water_seepage"]
          }
        }
        """;

    /// <summary>
    /// 04:00 UTC is noon in a zone eight hours ahead. The fake clock stands still until Pass
    /// advances it.
    /// </summary>
    private readonly FakeTimeProvider _time = new(new DateTimeOffset(2026, 6, 1, 4, 0, 0, TimeSpan.Zero));

    /// <summary>
    /// Rules must be assigned before AddPlayer runs, since each ship is built with them. Hit names
    /// its players by the ids 1 and 2 given here.
    /// </summary>
    public TestBattle(SailorSkillManager? sailors = null, params ConsumableItem[] items)
    {
        var tables = new RuleTables(BattleCalculateConfig.Parse(Config), new ItemUseManager(items), sailors ?? SailorSkillManager.None);
        Rules = new BattleRules(tables, new ZonedClock(_time), Dice);
        Us = AddPlayer(1, alliance: 1);
        Them = AddPlayer(2, alliance: 2);
    }

    public BattleRules Rules { get; }

    public Dice Dice { get; } = new();

    public List<PlayerBattleData> Players { get; } = [];

    public PlayerBattleData Us { get; }

    public PlayerBattleData Them { get; }

    /// <summary>
    /// The ship's id is ten times the player's, so a mix-up of the two shows. Each player holds the
    /// same Players list, so someone added later is seen by those already there.
    /// </summary>
    public PlayerBattleData AddPlayer(long id, long alliance, string type = "destroyer")
    {
        var ship = new BattlePlayerShip
        {
            PlayerShip = new PlayerShip { Id = id * 10 },
            ShipProperties = new ShipProperties(),
        };
        ship.ShipProperties.Items.Add(new ShipProperty { Id = Durability, InitialValue = 1000 });
        var player = new PlayerBattleData
        {
            Alliance = alliance,
            AllChannelPlayers = Players,
            ShipData = new PlayerShipData(Rules, ship, type, id),
        };
        Players.Add(player);
        return player;
    }

    public void Pass(double seconds) => _time.Advance(TimeSpan.FromSeconds(seconds));

    /// <summary>
    /// Leaving out the data sends 0 and 3, so an empty list cannot be reported through this method.
    /// Without effects, the calculator gets null for them.
    /// </summary>
    public DamagePacket? Hit(
        BattleAttackType weapon,
        BattleShipBodyType body = BattleShipBodyType.armorBody,
        AutoBattleEffects? effects = null,
        params double[] data
    )
    {
        var report = new UnderAttackPacket
        {
            AttackPlayerId = 1,
            UnderAttackPlayerId = 2,
            AttackType = weapon,
            Body = body,
        };
        report.Data.AddRange(data.Length > 0 ? data : [0, 3]);
        return Rules.Calculator.CalculateDamage(report, Us, Them, effects);
    }

    /// <summary>
    /// Times are given in seconds from now and turned into Unix milliseconds: 10 becomes now +
    /// 10000. A first trigger of 0 is passed on as 0, not as the present moment.
    /// </summary>
    public BuffStatusInfo Status(BuffStatus kind, double seconds, double firstTrigger = 0, params double[] values)
    {
        long now = Rules.UnixNow;
        return Rules.Buffs.NewStatus(
            kind,
            Us,
            now + (long)(seconds * 1000),
            firstTrigger == 0 ? 0 : now + (long)(firstTrigger * 1000),
            values
        );
    }
}

/// <summary>Gives the numbers that a test lays out, each between 0 and 1, and then <see cref="Rest"/>.</summary>
public sealed class Dice : Random
{
    private readonly Queue<double> _next = [];

    public double Rest { get; set; } = 0.5;

    /// <summary>
    /// Tells how many laid-out draws are still unused, so a test can check how many the code took.
    /// </summary>
    public int Left => _next.Count;

    public void Load(params double[] draws)
    {
        foreach (double draw in draws)
            _next.Enqueue(draw);
    }

    public override double NextDouble() => _next.TryDequeue(out double draw) ? draw : Rest;

    /// <summary>
    /// Takes one draw from the same queue and scales it: 0.5 with a maximum of 4 gives 2. Next with
    /// a minimum and a maximum is not overridden and leaves the queue alone.
    /// </summary>
    public override int Next(int maxValue) => (int)(NextDouble() * maxValue);
}

internal static class ShipSetUp
{
    /// <summary>
    /// Sets the configured entry and the current value alike, so that later changes by a ratio
    /// refer to the number given here. An id given twice keeps its last value.
    /// </summary>
    public static PlayerBattleData With(this PlayerBattleData player, params (long Id, double Value)[] properties)
    {
        foreach ((long id, double value) in properties)
        {
            player.ShipData.InitialConfigProperties[id] = new ShipProperty
            {
                Id = id,
                Value = value,
                InitialValue = value,
            };
            player.ShipData.SetProperty(id, value);
        }
        // Runs once, after the whole set is in place, so that it sees the properties together.
        player.ShipData.InitData();
        return player;
    }
}
