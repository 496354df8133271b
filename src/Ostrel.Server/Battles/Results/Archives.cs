/*
 * Adds each finished battle to the player's stored totals and answers queries from them. Record is
 * the way in: it updates the mode totals for all time and for the running season, then the season
 * results on the boards, the ship's record, the item counters and the goals. Mode totals are kept
 * as encoded bytes in ModeTotals, where season 0 means all time, so they are decoded, changed and
 * written back as a whole. Ship records are kept as plain messages per ship and mode, without a
 * season.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Seasons;
using Ostrel.Server.Store;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;
using Effect = Orvanta.Common.proto.BattleDamageEffect;

[assembly: MessageSavedAs(typeof(ShipBattleDataResponse), "ShipBattleData")]

namespace Ostrel.Server.Battles;

/// <summary>A player's totals over all his battles: by mode, by ship, as counters among his items, and for tasks and achievements.</summary>
public sealed class Archives(GameWorld world, SeasonOffice seasons, SeasonBoards boards, MatchTables tables)
{
    /// <summary>
    /// The sub-family of items that AddEffects counts as torpedo planes; planes of any other count
    /// as bombers.
    /// </summary>
    private const long TorpedoPlanes = 28;

    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    /// <param name="seasonId">0 for all time.</param>
    public PlayerModeBattleData OfMode(Player player, long modeId, long seasonId) =>
        WireMessage.Decode<PlayerModeBattleData>(player.Get<ModeTotals>().Find(modeId, seasonId)?.Data ?? []);

    /// <param name="subFamilyId">The class; 0 for all.</param>
    public ShipBattleDataResponse OfShips(Player player, long subFamilyId)
    {
        // The filter fills a new reply, so the stored list keeps all its ships. A ship that the
        // catalogue does not know appears only when all classes are asked for.
        var reply = new ShipBattleDataResponse();
        reply.ShipsData.AddRange(
            player
                .Get<ShipBattleDataResponse>()
                .ShipsData.Where(ship =>
                    subFamilyId == 0 || Catalogue.ShipsById.GetValueOrDefault(ship.PiShipId)?.ShipTypeFamily.Id == subFamilyId
                )
        );
        return reply;
    }

    /// <summary>The three short records of a player's file: ranking battles of all seasons and of this one, and ladder battles.</summary>
    public PlayerBasicBattleData Basic(Player player) =>
        new()
        {
            Data =
            {
                Shorten(BattleDataType.AllSeason, OfMode(player, IdOf(MatchMode.Ranking), 0)),
                Shorten(
                    BattleDataType.CurrentSeason,
                    OfMode(player, IdOf(MatchMode.Ranking), seasons.Running.Id is > 0 and var season ? season : -1)
                ),
                Shorten(BattleDataType.Ladder, OfMode(player, IdOf(MatchMode.Ladder), 0)),
            },
        };

    /// <exception cref="Refusal">Among others: there is nothing to delete, or no more, as when the answer was lost with the link.</exception>
    public void ResetLadder(Player player)
    {
        long ladder = IdOf(MatchMode.Ladder);
        // The number of removed entries doubles as the check. A repeated request finds none and is
        // refused before any diamonds are taken, so the player does not pay twice.
        if (player.Get<ModeTotals>().Entries.RemoveAll(entry => entry.ModeId == ladder) == 0)
            throw new Refusal("archives_no_battle");
        player.Items.Take(FixedItemIds.Diamond, world.Tables.Number("change_name_gold"), ItemChangedReason.ReasonResetBattleData);
        // Ship records carry the mode too, so only those of the ladder go. The counters among the
        // player's items are left as they are.
        player.Get<ShipBattleDataResponse>().ShipsData.RemoveAll(ship => ship.ModeId == ladder);
    }

    /// <summary>
    /// Call it once per battle, since nothing here recognises a repeat and a second call would add
    /// everything again. The result must carry both its rewards and its battle statistics.
    /// </summary>
    public void Record(Player player, MatchMode mode, Seat seat, Performance did, BattlePlayerSummarize result)
    {
        // Season 0 collects all time. When no season runs, the running ID is 0 as well, and
        // without Distinct the battle would be counted twice in the same entry.
        foreach (long season in new[] { 0, seasons.Running.Id }.Distinct())
        {
            // OfMode decodes a fresh object, empty if there is no entry yet, so the additions last
            // only because they are encoded into the entry again below.
            PlayerModeBattleData totals = OfMode(player, mode.Id, season);
            AddOutcome(totals, seat, did, result);
            AddEffects(totals, seat.Tally);
            player
                .Get<ModeTotals>()
                .Entries.FindOrAdd(entry => (entry.ModeId, entry.SeasonId) == (mode.Id, season), () => new(mode.Id, season))
                .Data = totals.ToBytes();
        }
        // Must come after the loop, because it sums the entries that the loop has just written.
        KeepSeason(player);
        AddShip(player, mode, did, result);
        AddCounters(player, mode, seat, did);

        // A deserter's battle does not count towards the battle goals, although AddOutcome still
        // adds it to his totals.
        BattleStatisticInfo statistics = seat.Tally.Totals;
        (GoalKind Goal, long Amount)[] goals =
        [
            (GoalKind.Battle, did.HasDeserted ? 0 : 1),
            (GoalKind.LadderBattle, did.HasDeserted || mode.Key != MatchMode.Ladder ? 0 : 1),
            (GoalKind.Victory, did.IsVictory ? 1 : 0),
            (GoalKind.ShipSunk, statistics.Sinks),
            (GoalKind.Damage, statistics.Damage),
            (GoalKind.TorpedoHit, seat.Tally[Effect.torpedo_hit].Count),
        ];
        // Goals without progress are left out, so world.Count gets only positive amounts.
        foreach ((GoalKind goal, long amount) in goals.Where(entry => entry.Amount > 0))
            world.Count(player, goal, amount);
    }

    /// <summary>Rank lists count the running season over all modes. Records of seasons before the last one are not shown any more.</summary>
    private void KeepSeason(Player player)
    {
        long season = seasons.Running.Id;
        List<ModeTotals.Entry> entries = player.Get<ModeTotals>().Entries;
        // With season 7 running, entries of 7, 6 and 0 stay and those of 5 and earlier go. With no
        // season running, the bound is -1 and nothing is removed.
        entries.RemoveAll(entry => entry.SeasonId != 0 && entry.SeasonId < season - 1);
        var results = new SeasonResults();
        // The test for season 0 keeps the all-time entries out; without it they would pass for
        // season results whenever no season runs. The results are then all zero.
        foreach (ModeTotals.Entry entry in entries.Where(entry => season != 0 && entry.SeasonId == season))
        {
            PlayerModeBattleData totals = WireMessage.Decode<PlayerModeBattleData>(entry.Data);
            results = results with
            {
                Battles = results.Battles + totals.BattleCount,
                Victories = results.Victories + totals.WinCount,
                Sunk = results.Sunk + totals.Sink,
                Damage = results.Damage + totals.Damage,
            };
        }
        boards.KeepBattles(player, results);
    }

    private static BasicBattleData Shorten(BattleDataType type, PlayerModeBattleData totals) =>
        new()
        {
            DataType = type,
            BattleCount = totals.BattleCount,
            WinCount = totals.WinCount,
            ShipExperience = totals.ShipExperience,
            MostShipExperience = totals.MostShipExperience,
            Damage = totals.Damage,
            MostDamage = totals.MostDamage,
            Sink = totals.Sink,
            MostSink = totals.MostSink,
        };

    /// <summary>
    /// Carries a sum and a record forward together: a total of 100 and a best of 40 become 160 and
    /// 60 after a value of 60.
    /// </summary>
    private static (long Total, long Most) Add(long total, long most, long value) => (total + value, Math.Max(most, value));

    private static void AddOutcome(PlayerModeBattleData totals, Seat seat, Performance did, BattlePlayerSummarize result)
    {
        BattleStatisticInfo statistics = seat.Tally.Totals;
        totals.BattleCount++;
        totals.WinCount += did.IsVictory ? 1 : 0;
        totals.LoseCount += did.IsDefeat ? 1 : 0;
        // Draws and wins by capture are read from the exact result, separately from the victory
        // and defeat flags.
        totals.EvenCount += did.Result == BattleResult.even ? 1 : 0;
        totals.CaptureWinCount += did.Result == BattleResult.capture_win ? 1 : 0;
        // Surviving takes both a ship still afloat and a player who stayed to the end.
        totals.AliveCount += seat.Ship.IsSunk || did.HasDeserted ? 0 : 1;
        totals.MostMerit = Math.Max(totals.MostMerit, result.Merit);
        (totals.ShipExperience, totals.MostShipExperience) = Add(
            totals.ShipExperience,
            totals.MostShipExperience,
            result.Rewards!.ShipExperience
        );
        (totals.Damage, totals.MostDamage) = Add(totals.Damage, totals.MostDamage, statistics.Damage);
        (totals.Sink, totals.MostSink) = Add(totals.Sink, totals.MostSink, statistics.Sinks);
        (totals.AirplaneDown, totals.MostAirplaneDown) = Add(totals.AirplaneDown, totals.MostAirplaneDown, did.Planes);
        // Totals hold one line per weapon, created on first use, so new figures are added to that
        // line and not appended as another.
        foreach (WeaponBattleInfo used in statistics.WeaponInfos)
        {
            WeaponBattleInfo sum = totals.WeaponInfos.FindOrAdd(known => known.Weapon == used.Weapon, () => new() { Weapon = used.Weapon });
            (sum.Attacks, sum.Hits, sum.Damage) = (sum.Attacks + used.Attacks, sum.Hits + used.Hits, sum.Damage + used.Damage);
            (sum.HitsBy, sum.DamageBy) = (sum.HitsBy + used.HitsBy, sum.DamageBy + used.DamageBy);
            (sum.Wounds, sum.Sinks) = (sum.Wounds + used.Wounds, sum.Sinks + used.Sinks);
        }
    }

    private static void AddShip(Player player, MatchMode mode, Performance did, BattlePlayerSummarize result)
    {
        // The ship is the one named in the battle's result, and one used in two modes has two
        // records. ResetLadder relies on this to delete one mode alone.
        ShipBattleData ship = player
            .Get<ShipBattleDataResponse>()
            .ShipsData.FindOrAdd(
                known => (known.PiShipId, known.ModeId) == (result.PiShipId, mode.Id),
                () => new() { PiShipId = result.PiShipId, ModeId = mode.Id }
            );
        ship.BattleCount++;
        ship.WinCount += did.IsVictory ? 1 : 0;
        (ship.ShipExperience, ship.MostShipExperience) = Add(ship.ShipExperience, ship.MostShipExperience, result.Rewards!.ShipExperience);
        (ship.Damage, ship.MostDamage) = Add(ship.Damage, ship.MostDamage, result.BattleStatistics!.Damage);
        (ship.Sink, ship.MostSink) = Add(ship.Sink, ship.MostSink, did.Sinks);
    }

    /// <summary>
    /// The mode tables must contain the key, as First throws if no mode has it.
    /// </summary>
    private long IdOf(string mode) => tables.Modes.Values.First(known => known.Key == mode).Id;

    private void AddEffects(PlayerModeBattleData totals, Tally tally)
    {
        totals.FireSink += tally[Effect.fire_sink].Count;
        totals.WaterSeepageSink += tally[Effect.water_seepage_sink].Count;
        totals.MagazineBoom += tally[Effect.magazine_boom].Count;
        totals.Fire += tally[Effect.fire].Count;
        totals.WaterSeepage += tally[Effect.water_seepage].Count;
        totals.MotorBreakdown += tally[Effect.motor_breakdown].Count;
        totals.RudderBreakdown += tally[Effect.rudder_breakdown].Count;
        totals.GunBreakdown += tally[Effect.gun_breakdown].Count;
        totals.TorpedoBreakdown += tally[Effect.torpedo_breakdown].Count;
        totals.DepthChargeBreakdown += tally[Effect.depth_charge_breakdown].Count;
        totals.MineBreakdown += tally[Effect.mine_breakdown].Count;
        totals.ViceGunBreakdown += tally[Effect.vice_gun_breakdown].Count;
        totals.AntiaircraftGunBreakdown += tally[Effect.antiaircraft_gun_breakdown].Count;
        totals.SubmarineSink += Sunk("submarine");
        totals.DestroyerSink += Sunk("destroyer");
        totals.CruiserSink += Sunk("cruiser");
        totals.BattleshipSink += Sunk("battleship");
        totals.CarrierSink += Sunk("carrier");
        // Value is the number of planes shot down of that kind. A kind missing from the catalogue
        // falls through to the bombers.
        foreach (Option planes in tally[Effect.plane_sink].AttackedPiShips)
        {
            if (Catalogue.Items.GetValueOrDefault(planes.Id)?.SubFaimilyId == TorpedoPlanes)
                totals.TorpedoAirplaneDown += planes.Value;
            else
                totals.BomberAirplaneDown += planes.Value;
        }

        // Adds up the ships sunk of one class over all kinds: one of the first cruiser type and
        // two of another give 3. Unlike the planes above, each kind must be in the catalogue,
        // because the indexer throws for an unknown ID.
        long Sunk(string shipClass) =>
            tally[Effect.sink].AttackedPiShips.Where(kind => Catalogue.ShipsById[kind.Id].ShipType == shipClass).Sum(kind => kind.Value);
    }

    /// <summary>Counters such as "ladder_win" exist for some modes only.</summary>
    private void AddCounters(Player player, MatchMode mode, Seat seat, Performance did)
    {
        // Builds every possible key from the mode's key and leaves it to the catalogue which of
        // them exist. The entry "most_sink" is a record kept by adding: a player who holds 5 and
        // now sinks 7 gets 2 more, while a battle with 3 gives -2 and is skipped below.
        BattleStatisticInfo statistics = seat.Tally.Totals;
        (string Key, long Amount)[] counters =
        [
            ($"{mode.Key}_battle", 1),
            ($"{mode.Key}_{(did.IsVictory ? "win" : did.IsDefeat ? "lose" : "even")}", 1),
            ($"{mode.Key}_capture_win", did.Result == BattleResult.capture_win ? 1 : 0),
            ($"{mode.Key}_alive", 1 - statistics.Sunks),
            ($"{mode.Key}_sink", statistics.Sinks),
            ($"{mode.Key}_sink_by", statistics.Sunks),
            ($"{mode.Key}_damage", statistics.Damage),
            ($"{mode.Key}_damage_by", statistics.DamageBy),
            ("sink", statistics.Sinks),
            ("sink_by", statistics.Sunks),
            ("sunk", statistics.Sunks),
            ("most_sink", statistics.Sinks - player.Items["most_sink"]),
        ];
        // Zero and negative amounts are dropped, so counters only ever rise here.
        foreach ((string key, long amount) in counters)
            if (amount > 0 && Catalogue.ItemsByKey.TryGetValue(key, out Item? counter))
                player.Items.Add(counter.Id, amount, ItemChangedReason.ReasonBattleReward);
    }

    [SavedAs("ModeTotals")]
    private sealed class ModeTotals
    {
        public List<Entry> Entries { get; set; } = [];

        public Entry? Find(long modeId, long seasonId) => Entries.Find(entry => (entry.ModeId, entry.SeasonId) == (modeId, seasonId));

        /// <summary>
        /// Mode and season together identify an entry. Record replaces Data as a whole after each
        /// battle.
        /// </summary>
        public sealed record Entry(long ModeId, long SeasonId)
        {
            /// <summary>An encoded <see cref="PlayerModeBattleData"/>.</summary>
            public byte[] Data { get; set; } = [];
        }
    }
}
