/*
 * Gathers a player's reward and cost shares for one battle, grouped by where they come from. The
 * constructor reads events, VIP, ship fittings, sailors and bonus cards, and further shares can be
 * put in through Add. Apply then sums the shares of one kind over all sources and scales an amount
 * by them, so every share must be added before the amounts it should affect are worked out.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Items;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.World;
using static Orvanta.Common.Battle.PrivilegeId;

namespace Ostrel.Server.Battles;

/// <summary>The shares by which a player's rewards rise and his costs fall. They add up; none multiplies another.</summary>
internal sealed class Bonuses
{
    private static readonly PrivilegeId[] s_kinds =
    [
        GoldProfitRatio,
        ShipExperienceProfitRatio,
        BattleExperienceProfitRatio,
        ShipRepairRatio,
        SailoExperienceProfitRatio,
        SailoProficiencyProfitRatio,
        DescSailorSupplyGoldRaio,
    ];

    public Bonuses(Player player, Seat seat)
    {
        EventOffers events = player.World.Get<ActivityOffice>().OffersTo(player);
        foreach (PrivilegeId kind in s_kinds)
        {
            Add(BattleAdditionType.Activiy, kind, events.ValueOf(EventOffers.BattleBonusType, (long)kind, usual: 0) / 100.0);
            Add(BattleAdditionType.VIP, kind, player.World.Vip.Privilege(player, kind) / 100.0);
            // Already a fraction, unlike the event, VIP and card values, which are percentages and
            // are divided by 100.
            double fitted = seat.Player.BattlePlayerShip!.ShipProperties!.Items.Find(property => property.Id == (long)kind)?.Value ?? 0;
            Add(BattleAdditionType.Decoration, kind, fitted);
            double talents = seat
                .Data.SailorAdditions.SelectMany(source => source.Values)
                .Where(share => share.PrivilegeId == (int)kind)
                .Sum(share => share.Value);
            // The fitted share is taken out of the ship's value because it is listed as decoration
            // above. A ship value of 0.25 with 0.10 fitted and talents of 0.05 leaves 0.20 for the
            // sailors.
            Add(BattleAdditionType.Sailor, kind, seat.Ship.GetProertyValue((long)kind) - fitted + talents);
        }
        // Cards name their own kind, which need not be among s_kinds.
        foreach (BonusCard card in player.World.Get<BonusCards>().RunningFor(player))
            Add(BattleAdditionType.AdditionCard, card.Reward, card.Percent / 100.0);
    }

    public List<BattleAddition> Sources { get; } = [];

    /// <param name="share">On a cost it is a discount, whatever its sign.</param>
    public void Add(BattleAdditionType source, PrivilegeId kind, double share)
    {
        // Also drops the tiny remainders that the subtraction of fitted shares can leave, so no
        // source is listed for nothing.
        if (Math.Abs(share) < 1e-6)
            return;
        Sources
            .FindOrAdd(known => known.Type == source, () => new BattleAddition { Type = source })
            .Values.Add(
                new AdditionValue
                {
                    PrivilegeId = (int)kind,
                    Value = (float)(kind is ShipRepairRatio or DescSailorSupplyGoldRaio ? -Math.Abs(share) : share),
                }
            );
    }

    /// <summary>
    /// Shares of 0.2 and 0.1 turn 1000 into 1300. Discounts beyond 100 percent stop at 0, so a cost
    /// never becomes a gain. Halves round to the even number: 2.5 gives 2.
    /// </summary>
    public long Apply(PrivilegeId kind, double amount)
    {
        double share = Sources.SelectMany(source => source.Values).Where(value => value.PrivilegeId == (int)kind).Sum(value => value.Value);
        return (long)Math.Round(amount * Math.Max(0, 1 + share));
    }
}
