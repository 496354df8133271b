/*
 * Plays a whole battle without a game server, driven by a seed. The constructor launches two to
 * eight ships on two sides and lets their opening buffs work. Fight then goes on second by second:
 * each ship afloat acts, after that the buffs of all ships are processed and the caller's
 * inspection runs. The clock is a fake one that Fight moves, and both random generators start from
 * the seed, so the same seed, tables and ships should give the same text again.
 */
using Microsoft.Extensions.Time.Testing;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Content.Tests;

/// <summary>
/// Two sides of random ships with random crews, which fire everything they have at each other until one side is gone or the time is up.
/// </summary>
public sealed class RandomBattle
{
    private const int TimeLimit = 600;
    private static readonly BattleAttackType[] s_weapons = Enum.GetValues<BattleAttackType>();

    private readonly FakeTimeProvider _time = new();
    /// <summary>
    /// The order of the draws is part of the result: one more or one fewer draw anywhere changes
    /// all that follows for a seed. The rules get a generator of their own, so what they draw does
    /// not shift the choices made here.
    /// </summary>
    private readonly Random _random;
    private readonly BattleRules _rules;
    private readonly CollisionManager _collisions = new();
    private readonly List<BuffStatusInfo> _harmful = [];
    private readonly AutoBattleEffects? _effects;

    public RandomBattle(int seed, RuleTables tables, IReadOnlyList<(string Type, ShipProperties Properties)> ships)
    {
        _random = new Random(seed);
        _rules = new BattleRules(tables, new ZonedClock(_time), new Random(seed));
        // Even seeds collect effects and odd seeds pass null, so a run over many seeds takes both
        // ways through the calculator.
        _effects = seed % 2 == 0 ? new AutoBattleEffects() : null;
        // Next(2, 9) gives 2 to 8, and the ids count down to 1. As Launch takes the side from the
        // id, three ships are on sides 2, 1 and 2, and two are enough for both sides to exist.
        for (int i = _random.Next(2, 9); i > 0; i--)
        {
            (string type, ShipProperties properties) = ships[_random.Next(ships.Count)];
            Players.Add(Launch(i, type, properties));
        }

        // This waits until all ships are launched, because Enemy picks from Players and the first
        // ship alone would have nobody to face.
        foreach (PlayerBattleData player in Players)
            _rules.Buffs.AutoUseBuffs(player, Enemy(player), BuffEffectPos.BuffEffPosBattleBegin, null, _effects);
    }

    public List<PlayerBattleData> Players { get; } = [];

    public int Seconds { get; private set; }

    /// <summary>
    /// 0 while nothing is decided and also when the time runs out, 1 or 2 for the side left afloat,
    /// -1 when nobody is.
    /// </summary>
    public long Winner { get; private set; }

    /// <summary>Fights to the end and gives all that can be seen of it.</summary>
    public string Fight(Action<PlayerBattleData> inspect)
    {
        // When the time runs out, the failing comparison still counts up, so Seconds ends at 601
        // and Winner stays 0.
        while (Winner == 0 && Seconds++ < TimeLimit)
        {
            _time.Advance(TimeSpan.FromSeconds(1));
            // The filter is evaluated during the loop, so a ship sunk by an earlier one in this
            // second does not act any more.
            foreach (PlayerBattleData player in Players.Where(player => !player.ShipData.IsSunk))
                Act(player);
            // Sunk ships are processed and inspected too, so their values must stay in range as
            // well.
            foreach (PlayerBattleData player in Players)
            {
                player.ProcessShipBuffs(_harmful);
                player.ResetBattleEffects();
                inspect(player);
            }

            // Emptied each second, or the effects of the whole battle would pile up.
            _effects?.Effects.Clear();
            long[] afloat = Players.Where(player => !player.ShipData.IsSunk).Select(player => player.Alliance).Distinct().ToArray();
            if (afloat.Length == 1)
                Winner = afloat[0];
            if (afloat.Length == 0)
                Winner = -1;
        }

        // The order is that of Players, so two runs of one seed can be compared as plain text.
        IEnumerable<string> ships = Players
            .Select(p => p.ShipData)
            .Select(ship => $"{ship.Durability}/{ship.Oxygen}/{ship.ExperiedBuffStatuses.Count}");
        return $"{Winner} after {Seconds}: {string.Join(" ", ships)}";
    }

    private void Act(PlayerBattleData player)
    {
        // One time in twenty the target is any ship, which may be an ally, a sunk one or the
        // player itself; in the last case the turn is lost.
        PlayerBattleData target = _random.Next(20) == 0 ? Players[_random.Next(Players.Count)] : Enemy(player);
        if (target == player)
            return;
        BattleAttackType weapon = s_weapons[_random.Next(s_weapons.Length)];
        if (target.AllPlanes.Count > 0 && _random.Next(3) == 0)
            FireAtPlanes(player, target);
        var report = new UnderAttackPacket
        {
            AttackPlayerId = player.OwnerPlayerId,
            UnderAttackPlayerId = target.OwnerPlayerId,
            AttackType = weapon,
            Body = (BattleShipBodyType)_random.Next(3),
            RelativeVelocity = _random.Next(-10, 90),
            WeaponLauncherId = _random.Next(3),
        };
        // Now and then a report is cut short or holds nonsense.
        if (_random.Next(50) > 0)
            report.Data.AddRange([_random.Next(90), _random.Next(4)]);
        // This draw does not depend on the one before, so a report holds from zero to three
        // values, and NaN may stand alone.
        if (_random.Next(50) == 0)
            report.Data.Add(double.NaN);
        // A cached report that comes back for a collision is worked out with the roles exchanged:
        // the target is the attacker and the player is hit. Other weapons do not ask the cache.
        if (weapon == BattleAttackType.collision && _collisions.GetCachedPkg(report, _rules.UnixNow) is { } other)
            _rules.Calculator.CalculateDamage(other, target, player, _effects);
        _rules.Calculator.CalculateDamage(report, player, target, _effects);
        // An index past the last used item gives the default key instead of an exception, so odd
        // item ids are tried as well.
        if (_random.Next(30) == 0)
            player.UseItem(player.ItemData.UsedItems.Keys.ElementAtOrDefault(_random.Next(3)), out _);
        if (_random.Next(30) == 0)
            player.ShipData.SetUnderWater(!player.ShipData.UnderWater);
        player.ShipData.UpdateOxygen(out _, out bool sunk);
        if (sunk)
            player.SunkAt = _rules.Now;
    }

    private void FireAtPlanes(PlayerBattleData player, PlayerBattleData target)
    {
        // Next(1, 3) gives 1 or 2, the ids of the two planes that Launch adds.
        var burst = new PlaneUnderAttack
        {
            AttackPlayerId = player.OwnerPlayerId,
            UnderAttackPlayerId = target.OwnerPlayerId,
            UnderAttackObjectId = _random.Next(1, 3),
            AttackType = BattleAttackType.s_antiaircraft_gun + _random.Next(3),
        };
        burst.Data.Add(_random.NextDouble());
        _rules.Calculator.CalculatePlaneDamage(burst, player, target, _effects);
    }

    private PlayerBattleData Enemy(PlayerBattleData player)
    {
        // Sunk enemies stay in the choice. An empty choice would throw, which the two sides made
        // by the constructor prevent.
        PlayerBattleData[] enemies = Players.Where(other => !player.IsAlly(other)).ToArray();
        return enemies[_random.Next(enemies.Length)];
    }

    private PlayerBattleData Launch(int id, string type, ShipProperties properties)
    {
        var record = new PlayerShip { Id = id, PlayerId = id };
        // Skip(1) leaves out the lowest value of the enum; all other stations get a sailor.
        foreach (SailorStationId station in Enum.GetValues<SailorStationId>().Skip(1))
            record.SailorSlots.Add(new PlayerShipSailorSlot { StationId = station, SailorInfo = Hire() });
        record.ConsumeSlots.AddRange(
            _rules.Tables.Items.All.Take(3).Select(item => new PlayerShipConsumeSlot { ConsumeItemId = item.ItemId })
        );
        var player = new PlayerBattleData
        {
            Alliance = 1 + (id % 2),
            AllChannelPlayers = Players,
            ShipData = new PlayerShipData(_rules, new BattlePlayerShip { PlayerShip = record, ShipProperties = properties }, type, id),
            ItemData = new PlayerItemData(_rules.Tables.Items, record.ConsumeSlots),
        };
        player.ShipData.InitSailorData();
        player.AddPlane(PlaneData.Create(1, PlaneType.Torpedo, player.ShipData)!);
        player.AddPlane(PlaneData.Create(2, PlaneType.Bomber, player.ShipData)!);
        return player;
    }

    private PlayerSailor Hire() =>
        new()
        {
            SailorTitleId = AnyOf(_rules.Tables.Sailors.Templates.Keys),
            Talent = new SailorTalent { Id = AnyOf(_rules.Tables.Sailors.Talents.Keys), Level = 1 },
            Proficiency = 1_000_000,
            Level = _random.Next(1, 60),
        };

    /// <summary>
    /// Needs at least one id, since ElementAt throws on an empty sequence.
    /// </summary>
    private int AnyOf(IEnumerable<int> ids) => ids.ElementAt(_random.Next(ids.Count()));
}
