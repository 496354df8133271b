/*
 * Moves a ship through her life with a player: research makes her known, Buy hands her over,
 * Repair and the elite methods work on her while she is held, and Sell releases her. Each
 * operation checks its conditions and throws a Refusal when one fails; the ship records themselves
 * are mostly changed through world.Harbour. Research is paid in experience through TakeExperience
 * and then in items, while prices that depend on current offers come from PricesFor. Knows and
 * CheckIdle answer questions about a ship's state, and Outfitter relies on Knows as well.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.Shop;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;
using static Orvanta.Common.proto.ResearchResponse;

namespace Ostrel.Server.Ships;

/// <summary>Researches, builds, sells and repairs ships.</summary>
public sealed class Shipyard(GameWorld world)
{
    /// <summary>From this grade on, everybody hears of a ship that is researched.</summary>
    private const int NewsworthyGrade = 8;

    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    private long BattleExperience => world.Tables.ItemId("battle_experience");

    /// <summary>The player learns how to build a ship: from then on he can buy it.</summary>
    /// <param name="teacher">The ship whose experience pays first; 0 for none.</param>
    public void ResearchShip(Player player, ShipProto type, long teacher)
    {
        // A record of this type in any status counts as researched, so a repeated request ends
        // quietly and costs nothing.
        if (player.Ships.Exists(ship => ship.PiShipId == type.ShipProtoId))
            return;
        if (!type.IsEnabled || type.NotPurchase || type.CanBuyByDiamond)
            throw new Refusal(Constants.ExchangeNotExist);
        // For each unlock the player needs a record of the earlier ship, in whatever status, and
        // the named component must be researched on that very ship.
        foreach (ShipUnlockInfo unlock in type.UnlockInfos)
        {
            if (
                player.Ships.Find(ship => ship.PiShipId == unlock.UnlockByShipProtoId) is not { } earlier
                || !Knows(earlier, unlock.UnlockByItemId)
            )
                throw new Refusal(Constants.PlayerShipPreComponentNotFound);
        }
        // With no payer the whole amount comes from the player's battle experience. A payer has to
        // be a direct predecessor of the new type; for a type without predecessors All is true on
        // the empty list, so every payer is refused.
        PlayerShip? payer = teacher == 0 ? null : player.FindShip(teacher);
        if (payer is not null && type.PreShipProtos.All(earlier => earlier.ShipProtoId != payer.PiShipId))
            throw new Refusal(Constants.PlayerShipNotFound);
        TakeExperience(
            player,
            payer,
            Catalogue.GetResearchExperience(type.Item),
            ItemChangedReason.ReasonResarchShip,
            Constants.ExchangeInsufficientExperience
        );
        // The ship is recorded below, after the last cost is taken, because a Take that falls
        // short throws and ends the method.
        foreach (Price cost in Catalogue.GetResearchCosts(type.Item))
            player.Items.Take(cost.ItemId, cost.PriceValue, ItemChangedReason.ReasonResarchShip, Constants.ExchangeInsufficient);
        world.Harbour.Research(player, type);
        world.Count(player, GoalKind.ShipResearched);
        if (type.Stars >= NewsworthyGrade)
            Marquee.TellAll(player, MarqueeType.MarqueeResearchShip, type.NameKey);
    }

    public void ResearchComponent(Player player, long componentId, long shipType, long chosenCost, long agreedPrice)
    {
        // Here the status matters, unlike in ResearchShip: a ship that is sold or expired can't
        // learn components.
        if (player.Ships.Find(held => held.PiShipId == shipType && held.Status == ShipStatus.Normal) is not { } ship)
            throw new Refusal(nameof(ResearchError.DependencyMismatched));
        if (!Catalogue.Items.TryGetValue(componentId, out Item? component) || !component.EquipTargetShips.Contains(shipType))
            throw new Refusal(nameof(ResearchError.InvalidItem));
        if (Knows(ship, componentId))
            throw new Refusal(nameof(ResearchError.Researched));
        // The predecessors of a component are looked up per ship type, since one component may fit
        // several types. A component without predecessors passes.
        if (component.PreComponentItems(shipType).Any(earlier => !Knows(ship, earlier.Id)))
            throw new Refusal(nameof(ResearchError.DependencyMismatched));

        TakeExperience(
            player,
            ship,
            Catalogue.GetResearchExperience(component),
            ItemChangedReason.ReasonResarchComponent,
            nameof(ResearchError.InsufficientWilling)
        );
        Price[] costs = [.. Catalogue.GetResearchCosts(component)];
        // FindIndex gives -1 when the chosen item is not among the costs, which Max turns into 0,
        // the first cost. With no costs at all, ElementAtOrDefault finds nothing and the component
        // costs experience alone.
        int index = Math.Max(0, Array.FindIndex(costs, cost => cost.ItemId == chosenCost));
        if (costs.ElementAtOrDefault(index) is { } chosen)
        {
            long price = PricesFor(player).Research(shipType, component, chosen, index);
            // The player pays the current price, not the one he was shown. Shown 100, he is
            // refused at 120 but simply pays 80 if it has dropped; an agreed price of 0 skips the
            // check.
            AgreedPrice.Check(price, agreedPrice, nameof(ResearchError.Failed));
            player.Items.Take(chosen.ItemId, price, ItemChangedReason.ReasonResarchComponent, nameof(ResearchError.InsufficientBalance));
        }
        world.Harbour.Teach(ship, component);
        player.ShipChanged(ship);
        world.Count(player, GoalKind.ComponentResearched);
    }

    public void Buy(Player player, long shipType, long agreedPrice)
    {
        if (
            !Catalogue.ShipsById.TryGetValue(shipType, out ShipProto? type)
            || !type.IsEnabled
            || type.NotPurchase
            || type.BuyPrice is not { } price
        )
            throw new Refusal(nameof(ResearchError.InvalidItem));
        // This may be a ship that was merely researched, is on loan, or is gone. A permanent one
        // can't be bought twice, and the others go on to the checks below.
        PlayerShip? known = player.Ships.Find(ship => ship.PiShipId == shipType);
        if (known is { IsPermanent: true })
            throw new Refusal(nameof(ResearchError.Researched));
        // A type that isn't sold for diamonds needs a record from earlier, so research has to come
        // before buying.
        if (known is null && !type.CanBuyByDiamond)
            throw new Refusal(nameof(ResearchError.DependencyMismatched));
        // Diamond ships need no free berth. For others the limit is reached when as many are taken
        // as owned: 5 taken of 5 refuses.
        if (!type.CanBuyByDiamond && world.Harbour.BerthsTaken(player) >= player.Items["ship_seats"])
            throw new Refusal(nameof(ResearchError.InsufficientShipSeats));
        long due = PricesFor(player).Purchase(type, DiscountOf(known));
        AgreedPrice.Check(due, agreedPrice, nameof(ResearchError.Failed));
        player.Items.Take(price.ItemId, due, ItemChangedReason.ReasonBuyShip, nameof(ResearchError.InsufficientBalance));
        world.Harbour.Hand(player, type);
    }

    public void Sell(Player player, long shipId)
    {
        PlayerShip ship = player.OwnShip(shipId);
        // An expiry other than 0 marks a ship on loan, which is not the player's to sell.
        if (ship.ExpiredAt != 0 || ship.SeasonPassExclusive)
            throw new Refusal(Constants.SellExperiedShip);
        // At least one other ship has to remain in port, so that the player can't sell himself out
        // of ships.
        if (!player.Ships.Exists(other => other != ship && ShipReserve.IsInPort(other)))
            throw new Refusal("CanNotSellShipWarning");
        CheckIdle(ship);

        ShipProto type = Catalogue.ShipsById[ship.PiShipId];
        // The sale price follows from the type and two rates in the tables; what this particular
        // ship has learned or earned adds nothing.
        player.Items.Add(
            FixedItemIds.Gold,
            ShipPrices.Sale(type, world.Tables.Number("exchange_gold_rate"), world.Tables.Number("ship_sell_rate")),
            ItemChangedReason.ReasonSellShip
        );
        world.Harbour.Release(player, ship, ShipStatus.Sold);
    }

    /// <returns>The gold paid.</returns>
    public int Repair(Player player, long shipId)
    {
        if (player.FindShip(shipId) is not { Status: ShipStatus.Normal } ship)
            throw new Refusal(nameof(CommonErrorCode.PlayerShipNotFound));
        if (ship.RepairGold <= 0)
            throw new Refusal(nameof(CommonErrorCode.ShipNotNeedRepaired));
        // The price is worked out from the damage, the player's other ships and his gold, so it
        // need not equal RepairGold. The damage is cleared in full all the same.
        int cost = ShipReserve.RepairPrice(ship, player.Ships, player.Items.Count(FixedItemIds.Gold));
        player.Items.Take(FixedItemIds.Gold, cost, ItemChangedReason.ReasonRepairShip, nameof(CommonErrorCode.GoldInsufficient));
        ship.RepairGold = 0;
        player.ShipChanged(ship);
        return cost;
    }

    /// <summary>Declares ships elite. Those that are not there yet are left as they are, and the others with them.</summary>
    public void DeclareElite(Player player, IEnumerable<long> shipIds)
    {
        foreach (PlayerShip ship in shipIds.Distinct().Select(player.OwnShip))
        {
            ShipProto type = Catalogue.ShipsById[ship.PiShipId];
            // Elite takes two things: every component beyond the default ones is researched, and
            // the player has a record, in any status, of every ship that follows directly. A ship
            // with no successors meets the second condition at once.
            bool isElite =
                type.CanEquipItemList.Except(type.DefualtEquipItemList).All(component => Knows(ship, component.Id))
                && Catalogue
                    .Ships.Where(next => next.PreShipProtos.Contains(type))
                    .All(next => player.Ships.Exists(held => held.PiShipId == next.ShipProtoId));
            if (!isElite)
                throw new Refusal(Constants.PlayerShipIsNotSeniorShip);
            ship.Elite = true;
        }
    }

    /// <summary>Turns the experience of elite ships into battle experience that every ship can use.</summary>
    public void ExchangeExperience(Player player, long diamonds, IReadOnlyList<DecreaseShipExperience> sources)
    {
        // The multiplication throws on overflow instead of wrapping to a small number. The sources
        // must add up to the result exactly: at a rate of 25, 4 diamonds need sources totalling
        // 100. A negative source is refused because it would raise one ship's experience at
        // another's cost.
        long experience = checked(diamonds * PricesFor(player).ExperienceRate(world.Tables.Number("exchange_battle_experience_rate")));
        if (diamonds < 1 || sources.Any(source => source.Experience < 0) || sources.Sum(source => source.Experience) != experience)
            throw new Refusal(Constants.InvalidInputParameter);
        player.Items.Take(FixedItemIds.Diamond, diamonds, ItemChangedReason.ReasonExchangeBattleExperience, Constants.ExchangeInsufficient);
        foreach (DecreaseShipExperience source in sources)
        {
            PlayerShip ship = player.OwnShip(source.ShipId);
            if (!ship.Elite)
                throw new Refusal(Constants.PlayerShipIsNotSeniorShip);
            // Each source is deducted before the next is checked, so a ship listed twice is
            // measured against what is left: with 100 experience, 60 and 60 fails at the second,
            // as 40 < 60.
            if (ship.Experience < source.Experience)
                throw new Refusal(Constants.ExchangeInsufficientExperience);
            ChangeExperience(player, ship, -source.Experience, ItemChangedReason.ReasonExchangeBattleExperience);
        }
        player.Items.Add(BattleExperience, experience, ItemChangedReason.ReasonExchangeBattleExperience);
    }

    /// <summary>
    /// Comparing with true turns the null of a ship without components into false.
    /// </summary>
    public static bool Knows(PlayerShip ship, long component) =>
        ship.Components?.ResearchedComponents.Exists(known => known.ComponentId == component) == true;

    /// <exception cref="Refusal">The ship is in a battle or away.</exception>
    public void CheckIdle(PlayerShip ship)
    {
        if (ship.IsInBattle(world.Clock.UnixNow))
            throw new Refusal(Constants.PlayerShipShipLocked);
        if (ship.ExpeditionId != 0)
            throw new Refusal(Constants.PlayerShipInExpedition);
    }

    /// <summary>The ship's own experience pays first, then that of the player.</summary>
    private void TakeExperience(Player player, PlayerShip? ship, long amount, ItemChangedReason reason, string refusal)
    {
        // The ship gives what she has, up to the amount. If 500 is due and she holds 300, the
        // player's battle experience covers the other 200; without a ship it covers everything.
        long own = Math.Min(amount, ship?.Experience ?? 0);
        if (own > 0)
            ChangeExperience(player, ship!, -own, reason);
        player.Items.Take(BattleExperience, amount - own, reason, refusal);
    }

    /// <summary>
    /// The change is signed and not checked here, so callers must make sure the ship has enough:
    /// TakeExperience caps it at what she holds, ExchangeExperience compares first. The client is
    /// sent the new total, not the difference.
    /// </summary>
    internal static void ChangeExperience(Player player, PlayerShip ship, long change, ItemChangedReason reason)
    {
        ship.Experience += change;
        player.Push(
            Commands.Player.ShipExperienceChanged,
            new ShipExperienceChanged
            {
                PlayerShipId = ship.Id,
                NewExperience = ship.Experience,
                Reason = reason,
            }
        );
    }

    /// <summary>
    /// Built anew on each call, so the offers are those that apply to the player at that moment.
    /// </summary>
    private ShipPrices PricesFor(Player player) => new(world.Get<ActivityOffice>().OffersTo(player));

    /// <summary>Who has the ship on loan pays less for it, the more of his time is left.</summary>
    private double DiscountOf(PlayerShip? ship)
    {
        // The cast to double keeps parts of an hour, so half an hour left counts as 0.5 and not 0.
        // A ship that is unknown, permanent or no longer held counts as 0 hours.
        double hours = ship is { Status: ShipStatus.Normal, ExpiredAt: not 0 }
            ? (ship.ExpiredAt - world.Clock.UnixNow) / (double)Constants.HourMilliSeconds
            : 0;
        IReadOnlyList<ShipDiscountRate> rates = Players.PlayerState.ShipDiscounts;
        // A negative step means that no rate applies, and the factor 1 leaves the price whole.
        return Pricing.LoanStep(rates, hours) is >= 0 and var step ? rates[step].Ratio : 1;
    }
}
