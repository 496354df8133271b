/*
 * Measures what a sailor's skills and talents do to a real ship in battle, by comparing the same
 * reading with and without them. A test builds a sailor with one skill or talent and hands
 * AssertShare a reading function and the expected share. AssertShare then builds two Duels for
 * each ship in Fleet, one with a plain sailor and one with the prepared one, and compares the
 * readings. Each Duel has its own rules, players and Dice, whose draws are set by hand, so the two
 * readings differ by the sailor and not by luck.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.World;
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Server.Tests;

/// <summary>Every skill and talent of the tables, measured on real ships with and without it.</summary>
public sealed class CrewInBattleTests : IDisposable
{
    /// <summary>
    /// Used both to compute the expected share and as the level of the sailor on the ship, so the
    /// two sides of the comparison must keep using the same value.
    /// </summary>
    private const int Level = 60;

    /// <summary>What each talent's text promises.</summary>
    private static readonly Dictionary<string, Func<Duel, double>> s_promises = new()
    {
        ["sea_wolf"] = Property("gun_max_range"),
        ["iron_wall"] = Property("armor_depth"),
        ["ghost"] = Property("hide_rate"),
        ["rapid_fire"] = Property("turret_speed"),
        ["marksman"] = Property("vice_gun_max_range"),
        ["armour_breaker"] = duel => duel.Hit(BattleAttackType.ap_gun),
        ["arsonist"] = duel => duel.FireChance(),
        ["torpedo_ace"] = duel => duel.Hit(BattleAttackType.torpedo),
        ["tube_loader"] = Property("torpedo_velocity"),
        ["far_runner"] = Property("torpedo_range"),
        ["sky_guard"] = duel => duel.Ship.AntiGunDatas.Values.Sum(guns => (double)guns.Damage),
        ["flak_wall"] = duel => duel.Ship.GetAntiGunByActType(BattleAttackType.s_antiaircraft_gun)?.Range ?? 0,
        ["watchman"] = Property("radar_scan_range"),
        ["listener"] = Property("sonar_scan_range"),
        ["engineer"] = Property("silence_rate"),
        ["rudderman"] = Property("max_turning_velocity"),
        ["deep_diver"] = Property("max_velocity_under_water"),
        ["dive_bomber"] = Property("bomber_airplane_damage"),
        ["wave_skimmer"] = Property("torpedo_airplane_damage"),
        ["deck_boss"] = duel => duel.Ship.GetProertyValue(BplaneVelocity),
    };

    private readonly TestServer _server = new();

    private GameWorld World => _server.Server.World;

    /// <summary>The best ship of each class.</summary>
    private IEnumerable<ShipProto> Fleet =>
        World.Tables.Catalogue.Ships.GroupBy(type => type.ShipType).Select(types => types.MaxBy(type => type.Stars)!);

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Whatever_job_a_sailor_takes_he_can_rise_to_the_rank_that_the_last_level_of_a_talent_asks_for()
    {
        // The bar is the highest quality that a talent level requires. HighestRank follows the job
        // changes recursively and takes the best quality on the way, counting the job's own, so a
        // job that leads nowhere yields its own quality. The recursion relies on job changes never
        // leading back in a circle.
        int needed = World.Tables.Sailors.Talents.Values.SelectMany(talent => talent.Levels).Max(level => level.UpgradeRequiredQuality);
        Assert.All(World.Tables.Sailors.Templates.Values, job => Assert.Equal(needed, HighestRank(job)));

        int HighestRank(SailorTemplate job) =>
            job.TransferSailorIds.Select(next => HighestRank(World.Tables.Sailors.Templates[next])).Append(job.Quality).Max();
    }

    [Fact]
    public void Each_skill_changes_its_property_for_the_better_by_the_share_of_the_sailors_level() =>
        Assert.All(
            World.Tables.Sailors.Skills.Values,
            skill =>
            {
                double share = skill.ValueAt(Level).Value;
                string property = World.Tables.Catalogue.Properties[skill.Effect.ShipProperyId].KeyName;
                // For times and radii less is better, so their share must be negative; for the
                // other properties it must not be.
                Assert.Equal(property.EndsWith("_time") || property.EndsWith("_radius"), share < 0);
                PlayerSailor sailor = Practised();
                sailor.BornSkills.Add(skill.SkillId);
                // A skill bound to one ship family is expected to give 0 on ships of other
                // families, so the check also proves that it leaves those unchanged. A target of 0
                // means that it works on every ship.
                AssertShare(
                    Property(property),
                    sailor,
                    type => skill.Effect.TargetShipType is 0 || skill.Effect.TargetShipType == type.ShipTypeFamily.Id ? share : 0
                );
            }
        );

    [Fact]
    public void Each_level_of_each_talent_gives_the_share_that_it_names() =>
        Assert.All(
            World.Tables.Sailors.Talents.Values.Where(talent => talent.Levels.Count > 1).SelectMany(talent => talent.Levels),
            level =>
            {
                PlayerSailor sailor = Practised();
                sailor.Talent = new SailorTalent { Id = level.TalentId, Level = level.Level };
                // Cuts the prefix from the talent's name, so "talent_ghost" finds the entry
                // "ghost". A talent of several levels that has no entry in s_promises makes the
                // lookup throw, so adding one to the tables calls for a reading here.
                string key = World.Tables.Sailors.Talents[level.TalentId].I18NName["talent_".Length..];
                AssertShare(s_promises[key], sailor, _ => level.Share);
            }
        );

    /// <summary>
    /// The property's id is looked up when the reading is taken, because the static table of
    /// promises exists before there is a world to ask.
    /// </summary>
    private static Func<Duel, double> Property(string key) =>
        duel => duel.Ship.GetProertyValue(duel.World.Tables.Catalogue.PropertiesByKey[key].Id);

    /// <summary>
    /// Builds a new sailor on each call, since the tests add a skill or talent to theirs and the
    /// plain one must stay without. The rest is equal, so the difference measured comes from that
    /// addition.
    /// </summary>
    private static PlayerSailor Practised() =>
        new()
        {
            PlayerSailorId = 7,
            SailorTitleId = SailorCareers.Newcomer,
            Level = Level,
            Proficiency = 1_000_000,
        };

    private void AssertShare(Func<Duel, double> measure, PlayerSailor sailor, Func<ShipProto, double> share)
    {
        // Ships that read 0 without the effect, such as those that lack the weapon, are dropped,
        // because a share of nothing proves nothing. For a talent with a base above 50 the
        // tolerance is one point: 400 with a share of 0.05 must give 419 to 421. Otherwise it is a
        // thousandth of the base.
        var measured = Fleet
            .Select(type =>
                (Share: share(type), Without: measure(new Duel(World, type, Practised())), With: measure(new Duel(World, type, sailor)))
            )
            .Where(ship => ship.Without > 0)
            .ToList();
        // Without this the test would pass even if the effect reached no ship that can show it.
        Assert.Contains(measured, ship => ship.Share != 0);
        // Damage is cut to whole points.
        Assert.All(
            measured,
            ship =>
                Assert.Equal(
                    ship.Without * (1 + ship.Share),
                    ship.With,
                    tolerance: sailor.HasTalent && ship.Without > 50 ? 1 : ship.Without / 1000
                )
        );
    }

    /// <summary>A ship with one sailor and her twin, just after the battle has begun.</summary>
    private sealed class Duel
    {
        private readonly Dice _dice = new();
        private readonly BattleRules _rules;
        /// <summary>
        /// Each player's AllChannelPlayers is this same list, so ships launched later are visible
        /// to the earlier ones.
        /// </summary>
        private readonly List<PlayerBattleData> _players = [];
        private readonly ShipProto _type;

        public Duel(GameWorld world, ShipProto type, PlayerSailor sailor)
        {
            (World, _type) = (world, type);
            _rules = new BattleRules(world.Get<MatchTables>().Rules, world.Clock, _dice);
            Launch(1, sailor);
            Launch(2, null);
            _rules.Buffs.BeginWithCrew(_players[0], new AutoBattleEffects());
        }

        public GameWorld World { get; }

        public PlayerShipData Ship => _players[0].ShipData;

        public double Hit(BattleAttackType weapon)
        {
            // Each hit gets a fresh target, so that damage or fire from an earlier hit can't
            // colour the result. With two players aboard the list, the target gets id 3, which is
            // also the count once it has been added.
            Launch(_players.Count + 1, null);
            var report = new UnderAttackPacket
            {
                AttackPlayerId = 1,
                UnderAttackPlayerId = _players.Count,
                AttackType = weapon,
                Body = BattleShipBodyType.normalBody,
            };
            report.Data.AddRange([0, 3]);
            return _rules.Calculator.CalculateDamage(report, _players[0], _players[^1], new AutoBattleEffects())?.Value ?? 0;
        }

        /// <summary>The highest draw with which a shell still starts a fire.</summary>
        public double FireChance()
        {
            // Bisects the draw, assuming that fires start below some threshold and not above it.
            // With a threshold of 0.3, a draw of 0.5 fails and lowers high, then 0.25 succeeds and
            // raises low. Sixteen halvings leave a gap of 1/65536.
            double low = 0,
                high = 1;
            for (int step = 0; step < 16; step++)
            {
                _dice.Draw = (low + high) / 2;
                Hit(BattleAttackType.he_gun);
                (low, high) = _players[^1].ShipData.HasBuff(BuffStatus.debuff_fire) ? (_dice.Draw, high) : (low, _dice.Draw);
            }
            return low;
        }

        private void Launch(long id, PlayerSailor? sailor)
        {
            BattlePlayerShip ship = World.Get<BattleShips>().OfRobot(id, _type, null);
            // The station is added even without a sailor, so the ships differ in who sits there
            // and not in their slots.
            ship.PlayerShip!.SailorSlots.Add(new PlayerShipSailorSlot { StationId = SailorStationId.BridgeStation, SailorInfo = sailor });
            var player = new PlayerBattleData
            {
                Alliance = id == 1 ? 1 : 2,
                AllChannelPlayers = _players,
                ShipData = new PlayerShipData(_rules, ship, _type.ShipType, id) { ShipType = _type.ShipTypeFamily.Id },
                ItemData = new PlayerItemData(_rules.Tables.Items, ship.PlayerShip.ConsumeSlots),
            };
            player.ShipData.InitSailorData();
            player.ShipData.InitData();
            _players.Add(player);
        }
    }

    private sealed class Dice : Random
    {
        public double Draw { get; set; } = 0.5;

        public override double NextDouble() => Draw;

        /// <summary>
        /// A draw of 0.5 turns Next(10) into 5. The draw must stay below 1, or the result would
        /// reach maxValue, which Random excludes.
        /// </summary>
        public override int Next(int maxValue) => (int)(Draw * maxValue);
    }
}
