using BenchmarkDotNet.Attributes;
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BuffStatus;

namespace Ostrel.Rules.Bench;

/// <summary>
/// A battle of 24 ships with 10 statuses each and 5 sailors whose talents wait for another weapon. The bars on one core:
/// a shell with everything it sets off takes less than 3 µs and leaves no garbage, and the statuses of all ships together
/// take less than 50 µs, five times a second.
/// </summary>
[MemoryDiagnoser]
public class BattleBench
{
    private static readonly BuffStatus[] s_statuses =
    [
        debuff_water_seepage,
        debuff_motor_breakdown,
        buff_immune_debuff_11,
        buff_incr_gun_damage,
        buff_incr_fire_rate,
        buff_incr_oxygen,
        buff_incr_durability,
        buff_tanhuansheji,
        buff_change_ship_property_2,
        buff_incr_hide_rate,
    ];

    private readonly Clock _clock = new();
    private readonly List<PlayerBattleData> _players = [];
    private readonly List<BuffStatusInfo> _harmful = [];
    private readonly AutoBattleEffects _effects = new();
    private readonly UnderAttackPacket _shell = new()
    {
        UnderAttackPlayerId = 1,
        AttackType = BattleAttackType.he_gun,
        Body = BattleShipBodyType.topBody,
    };
    private BattleRules _rules = null!;

    [GlobalSetup]
    public void Launch()
    {
        string option = File.ReadAllText(Path.Combine(RepoRoot(), "content", "tables", "options", "BattleCalculateConfigs.json"));
        var tables = new RuleTables(BattleCalculateConfig.Parse(option), new ItemUseManager([]), Sailors());
        _rules = new BattleRules(tables, new ZonedClock(_clock), new Random(1));
        for (int i = 0; i < 24; i++)
            _players.Add(Launch(i));
        _shell.Data.AddRange([10, 2]);
    }

    /// <summary>As the server works out a hit: the statuses of both ships act on it, too.</summary>
    [Benchmark]
    public long ShellWithStatuses() => Fire(_effects);

    /// <summary>As a client works out a hit of a campaign battle.</summary>
    [Benchmark]
    public long Shell() => Fire(null);

    [Benchmark]
    public int StatusesOf24Ships()
    {
        _clock.Now += TimeSpan.FromSeconds(0.2);
        int changes = 0;
        foreach (PlayerBattleData player in _players)
        {
            if (player.ProcessShipBuffs(_harmful) is not null)
                changes++;
        }
        return changes;
    }

    private long Fire(AutoBattleEffects? effects)
    {
        _players[1].ShipData.Durability = _players[1].ShipData.MaxDurability;
        return _rules.Calculator.CalculateDamage(_shell, _players[0], _players[1], effects)!.Value;
    }

    private PlayerBattleData Launch(int id)
    {
        var properties = new ShipProperties();
        foreach (
            (long property, double value) in new[]
            {
                (Durability, 1e9),
                (HeGunDamage, 1000),
                (HeGunPenetration, 100),
                (BridgeArmorDepth, 20),
                (MaxVelocity, 30),
                (OxygenCapability, 100),
                (FireProbability, 1),
                (HeGunMakeFireProbability, 0.5),
                (FireTime, 20),
                (FireDamagePerSecond, 0.003),
                (GunDamageProbability, 0.1),
                (GunDamageTime, 10),
                (ViceGunDamageProbability, 0.1),
                (ViceGunDamageTime, 10),
            }
        )
            properties.Items.Add(new ShipProperty { Id = property, InitialValue = value });
        var record = new PlayerShip();
        var sailor = new PlayerSailor
        {
            SailorTitleId = 1,
            Proficiency = 1,
            Talent = new SailorTalent { Id = 1, Level = 1 },
        };
        for (int i = 0; i < 5; i++)
            record.SailorSlots.Add(new PlayerShipSailorSlot { SailorInfo = sailor });
        var ship = new PlayerShipData(_rules, new BattlePlayerShip { PlayerShip = record, ShipProperties = properties }, "cruiser", id);
        ship.InitSailorData();
        var player = new PlayerBattleData
        {
            Alliance = id % 2,
            ShipData = ship,
            AllChannelPlayers = _players,
        };
        long now = _rules.UnixNow;
        foreach (BuffStatus kind in s_statuses)
        {
            bool isPeriodic = kind is debuff_water_seepage or buff_incr_durability or buff_incr_oxygen;
            double[] values = isPeriodic ? [1000, 1, 10] : [0, 0.1];
            ship.AddBuffStatus(_rules.Buffs.NewStatus(kind, player, long.MaxValue, isPeriodic ? now + 1000 : 0, values));
        }
        return player;
    }

    private static SailorSkillManager Sailors()
    {
        var talent = ConsumableItem.Parse(
            1,
            "talent",
            0,
            """{"effects": [{"eff": [201, 5, 100, 0, 0, 0], "buff": [4002, 10, 0, 0, 0.1]}]}"""
        );
        var level = new SailorTalentLevel
        {
            Level = 1,
            UpgradeRequiredProficiency = 1,
            SkillInfo = talent,
        };
        return new SailorSkillManager(
            new Dictionary<int, SailorTemplate> { [1] = new() },
            new Dictionary<int, SailorTalentTemplate> { [1] = new() { Levels = [level] } },
            new Dictionary<int, SailorSkill>(),
            null
        );
    }

    private static string RepoRoot()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Ostrel.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    private sealed class Clock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(50);

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
