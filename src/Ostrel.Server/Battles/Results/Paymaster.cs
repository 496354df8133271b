/*
 * Works out what a battle earns and books it on the player. Basic applies the reward formula
 * without changing any state, so it can be called for every seat, while Pay changes purse, ship,
 * crew and day counters and fills in the summary it is given. Pay's order matters: the first-win
 * bonus joins the other bonuses, Rewards then turns basic earnings into amounts, and only then are
 * items, bills, ship and crew booked. TrainCrew starts again from the basic earnings, with the
 * same bonuses.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Server.Crew;
using Ostrel.Server.Live;
using Ostrel.Server.Packages;
using Ostrel.Server.Ships;
using Ostrel.Server.World;
using static Orvanta.Common.Battle.PrivilegeId;
using static Orvanta.Common.proto.ItemChangedReason;

namespace Ostrel.Server.Battles;

/// <summary>Pays a player for a battle: gold and experience with their bonuses, the bills for ship and crew, and now and then a crate.</summary>
public sealed class Paymaster(GameWorld world, BattleDay days, Academy academy, PackageOffice packages)
{
    /// <summary>Of the ship's experience, this share comes again as experience that any ship can use.</summary>
    private const double BattleExperienceShare = 0.1;

    private const double CrateChance = 0.2,
        ProficiencyOfDefeat = 70,
        ProficiencyOfVictory = 100;

    /// <summary>
    /// A row's position is its grade: RatesOf takes element Stars - 1, so the query has to return
    /// the rows in rising star order from 1, without gaps.
    /// </summary>
    private readonly List<RewardRates> _rates = world.Tables.Read("SelectBattleRewards", RewardRates.Read);

    /// <summary>
    /// An arranged match ignores the rate argument and includes the wages in its pay; for other
    /// modes the argument multiplies the mode's own rate.
    /// </summary>
    public Earnings Basic(MatchMode mode, Seat seat, Performance did, double rate = 1) =>
        mode.IsArranged
            ? Earnings.OfArranged(did, seat.Type, RatesOf(seat), mode.RewardRate, Wages(seat))
            : Earnings.Of(did, seat.Type, RatesOf(seat), mode.RewardRate * rate);

    public long Amount(PlayerSummarizeRewards rewards, [ItemKey] string key) =>
        rewards.Items.Find(item => item.Id == world.Tables.ItemId(key))?.Value ?? 0;

    public void Pay(Player player, MatchMode mode, Seat seat, Performance did, BattlePlayerSummarize result)
    {
        PlayerShip ship = player.FindShip(seat.Ship.PlayerShipId)!;
        // A win in an arranged match counts as none here, so it neither uses up the ship's first
        // win nor draws a crate.
        bool isVictory = did.IsVictory && !mode.IsArranged;
        Earnings basic = Basic(mode, seat, did, mode.IsArranged ? 1 : days.SpendEnergy(player));
        var bonuses = new Bonuses(player, seat);
        // Has to come before the sources are listed and the rewards computed, because it may add
        // the first-win bonus to the object that both read.
        result.FirstWinReward = FirstWin(player, ship, isVictory, bonuses);
        result.BattleAdditions.AddRange(bonuses.Sources);
        double wages = Wages(seat);
        result.BasicRewards = Rewards(basic, wages, (_, amount) => (long)Math.Round(amount));
        PlayerSummarizeRewards rewards = result.Rewards = Rewards(basic, wages, bonuses.Apply);

        foreach (PlayerItem item in rewards.Items.Where(item => item.Value > 0))
            player.Items.Add(item.Id, item.Value, ReasonBattleReward);
        // Bills beyond the battle's gold come out of the purse; what that cannot cover is owed on the ship.
        long deficit = Math.Max(0, -Amount(rewards, "gold"));
        // With gold at -300 and 200 in the purse, the deficit is 300, of which 200 is paid and 100
        // is owed. Gold of 0 or more makes the deficit 0.
        long paid = Math.Min(deficit, player.Items.Count(FixedItemIds.Gold));
        player.Items.Take(FixedItemIds.Gold, paid, ReasonRepairShip);
        result.RepairGold = rewards.RepairShipGold;
        ship.RepairGold = result.LackRepairGold = (int)(deficit - paid);
        Shipyard.ChangeExperience(player, ship, rewards.ShipExperience, ReasonBattleReward);
        player.ShipChanged(ship);

        // A draw is no victory, so it trains the crew like a defeat, with 70.
        double practice =
            did.HasDeserted || mode.IsArranged ? 0
            : did.IsVictory ? ProficiencyOfVictory
            : ProficiencyOfDefeat;
        TrainCrew(player, seat, practice, basic, bonuses, result);
        PlayerDayPvpInfo day = mode.IsArranged
            ? days.Read(player)
            : days.Count(player, did.IsVictory, Amount(rewards, "battle_experience"));
        (result.DayPvpSummarizeCnt, result.DayPvpWinCnt) = (day.DayPvpSummarizeCnt, day.DayPvpWinCnt);
        if (isVictory && world.Random.NextDouble() < CrateChance)
        {
            result.DropBox = new DropBoxInfo { DropBoxId = world.Tables.ItemId("bronze_crate") };
            result.DropBox.Items.AddRange(packages.Unpack(player, result.DropBox.DropBoxId, 1, ReasonBattleReward));
        }
    }

    /// <summary>
    /// Losses of 3 and 5 men at a CrewGold of 40 cost 320. Without automatic supply there is no
    /// bill, but TrainCrew then scales the learning by the men left.
    /// </summary>
    private double Wages(Seat seat) =>
        seat.Ship.SailorAutoSupply ? seat.Ship.SailorData!.Sailors.Sum(sailor => sailor.ChgFormation) * RatesOf(seat).CrewGold : 0;

    private RewardRates RatesOf(Seat seat) => _rates[(int)seat.Type.Stars - 1];

    /// <summary>The gold item is what remains after the penalty and both bills, and may be negative.</summary>
    private PlayerSummarizeRewards Rewards(Earnings basic, double wages, Func<PrivilegeId, double, long> withBonus)
    {
        (long gold, long experience) = (withBonus(GoldProfitRatio, basic.Gold), withBonus(ShipExperienceProfitRatio, basic.ShipExperience));
        // The penalty is taken from amounts that already hold their bonus, and the cast drops its
        // fraction in the player's favour. Gold of 1000 with a penalty of 0.2, repair of 150 and
        // wages of 50 leaves 1000 - 200 - 150 - 50 = 600.
        var rewards = new PlayerSummarizeRewards
        {
            RepairShipGold = withBonus(ShipRepairRatio, basic.Repair),
            SailorSupplyGold = withBonus(DescSailorSupplyGoldRaio, wages),
            GoldPunish = (long)(gold * basic.Penalty),
            ShipExperiencePunish = (long)(experience * basic.Penalty),
        };
        rewards.ShipExperience = experience - rewards.ShipExperiencePunish;
        // The penalty does not touch either kind of experience listed here. Battle experience is a
        // tenth of the basic ship experience, so 1500 gives 150 before its own bonus.
        rewards.Items.AddRange(
            Item("gold", gold - rewards.GoldPunish - rewards.RepairShipGold - rewards.SailorSupplyGold),
            Item("experience", (long)Math.Round(basic.Experience)),
            Item("battle_experience", withBonus(BattleExperienceProfitRatio, basic.ShipExperience * BattleExperienceShare))
        );
        return rewards;
    }

    private PlayerItem Item([ItemKey] string key, long value) =>
        new()
        {
            Id = world.Tables.ItemId(key),
            Value = value,
            Attributes = "",
        };

    /// <summary>Each ship's first victory of a day earns her more experience.</summary>
    private FirstWinReward FirstWin(Player player, PlayerShip ship, bool isVictory, Bonuses bonuses)
    {
        if (!isVictory || !ship.HasFirstWinAhead(world.Clock.UnixNow))
            return new FirstWinReward { NextAt = ship.FirstWinRewardAt, Ratio = 1 };
        // An activity's ratio replaces the day's usual one, while the VIP privilege is a
        // percentage added on top: 2 with a privilege of 50 gives 2.5.
        double ratio =
            (world.Get<ActivityOffice>().OffersTo(player).FirstWinRatio ?? days.FirstWinRatio)
            + world.Vip.Privilege(player, PrivilegeId.FirstWinRatio) / 100.0;
        // Only the part above 1 is a bonus, since the basic experience is paid anyway: a ratio of
        // 2.5 adds 1.5.
        bonuses.Add(BattleAdditionType.FirstWin, ShipExperienceProfitRatio, ratio - 1);
        return new FirstWinReward { NextAt = ship.FirstWinRewardAt = world.Calendar.NextDay, Ratio = ratio };
    }

    private void TrainCrew(Player player, Seat seat, double practice, Earnings basic, Bonuses bonuses, BattlePlayerSummarize result)
    {
        foreach (ShipSailorInfo served in seat.Ship.SailorData!.Sailors)
        {
            // He may have been dismissed during the battle.
            if (player.Get<PlayerSailors>().Sailors.Find(held => held.PlayerSailorId == served.PlayerSailorId) is not { } sailor)
                continue;
            (int experience, int proficiency) = (sailor.Experience, sailor.Proficiency);
            // A station whose losses are not replaced learns only with the men that it has left.
            double manned = seat.Ship.SailorAutoSupply || served.MaxFormation == 0 ? 1 : (double)served.CurFormation / served.MaxFormation;
            academy.Teach(sailor, bonuses.Apply(SailoExperienceProfitRatio, manned * basic.SailorExperience));
            // With 30 of 40 men left, practice of 100 and a gain rate of 1000, this is 0.75 * 100
            // * 1000 / 1000 = 75 before the bonus.
            long gained = bonuses.Apply(SailoProficiencyProfitRatio, manned * practice * seat.Type.SailorProfGainRate / 1000);
            // The gain stops at the sailor's limit: at 960 of 1000, a gain of 75 adds 40. For one
            // already above the limit, the lower bound makes it 0.
            sailor.Proficiency += (int)Math.Clamp(world.Tables.Sailors.GetMaxProficiency(sailor) - proficiency, 0, gained);
            world.Crew.Changed(player, sailor);
            result.SailorSummarizes.Add(
                new BattleSailorSummarize
                {
                    PlayerSailorId = sailor.PlayerSailorId,
                    SailorId = sailor.SailorTitleId,
                    NewExperience = sailor.Experience,
                    ChgExperience = sailor.Experience - experience,
                    NewProficiency = sailor.Proficiency,
                    ChgProficiency = sailor.Proficiency - proficiency,
                    ChgFormation = served.ChgFormation,
                    WorkStation = served.WorkStationId,
                    Avatar = sailor.Avatar,
                    SailorTemplateId = sailor.SailorTemplateId,
                    Nation = sailor.Nation,
                }
            );
        }
    }
}
