/*
 * Each public method checks a player's request, throws a Refusal with an error code if a rule
 * forbids it, and then changes the player's accessories, ships and items. The accessories a player
 * holds are in PlayerAccessories, while ships refer to them from their slots and are compared by
 * id. Costs come from the tables, and new or changed values from Workshop. Checks stand before the
 * costs are taken, so keep that order when adding a rule.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Gear;
using Ostrel.Server.Ships;
using Ostrel.Server.Store;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerAccessories), "PlayerAccessories")]

namespace Ostrel.Server.Gear;

/// <summary>What players do with their accessories.</summary>
public sealed class GearOffice(GameWorld world)
{
    /// <summary>
    /// Stands in for a date that cannot be read, so that it does not equal today.
    /// </summary>
    private static readonly DateOnly s_never = new(1970, 1, 1);

    /// <summary>
    /// Workshop owns the tables, so costs here and rolls there rest on the same data.
    /// </summary>
    private AccessoryTables Tables => world.Get<Workshop>().Tables;

    /// <summary>Puts an accessory into a slot of a ship; 0 empties the slot.</summary>
    /// <exception cref="Refusal">Among others: what is in the slot is at sea.</exception>
    public void Fit(Player player, SetShipAccessoryRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        if (request.Index < 0 || request.Index > (int)AccessoryType.accessories_armor)
            throw new Refusal(Constants.SetShipInuseAccessoryInvalid);
        // A slot entry is made when the slot is first filled, so null means that nothing was ever
        // put there. An emptied slot keeps its entry with a null accessory.
        PlayerShipAccessory? slot = ship.Accessories.Find(taken => taken.Index == request.Index);
        // A rented accessory whose time is over may leave any ship.
        if (slot?.Accessory is { } worn && !Rental.HasExpired(worn.Attributes, world.Clock.Time))
            world.Get<Shipyard>().CheckIdle(ship);
        // Emptying a slot that is already empty is no error.
        if (request.PlayerAccesoryId == 0)
        {
            if (slot is not null)
                slot.Accessory = null;
            return;
        }
        // Free also refuses an accessory that this very ship wears, so it must be taken off before
        // it can move. What the slot held before needs no extra step: once it is replaced below,
        // no slot names it and IsWorn is false.
        PlayerAccessory accessory = Free(player, request.PlayerAccesoryId);
        ShipProto type = world.Tables.Catalogue.ShipsById[ship.PiShipId];
        if (KindOf(accessory) is not { } kind || (int)kind.Slot != request.Index || !kind.Fits(type))
            throw new Refusal(Constants.SetShipInuseAccessoryInvalid);
        // An expired rental can be taken off but not put on.
        if (Rental.HasExpired(accessory.Attributes, world.Clock.Time))
            throw new Refusal(Constants.SeasonPassExclusiveExpired);
        if (slot is null)
            ship.Accessories.Add(slot = new PlayerShipAccessory { Index = request.Index });
        slot.Accessory = accessory;
        world.Count(player, GoalKind.AccessoryFitted);
    }

    /// <summary>Five accessories of a quality become one of the next, with luck; without, some parts.</summary>
    public ComposeAccessoryResponse Merge(Player player, IReadOnlyList<long> ids)
    {
        // Both counts are needed. With five required, ids 1, 2, 3, 4, 4 fail the first test, and
        // 1, 1, 2, 3, 4, 5 pass it but fail the second.
        if (ids.Distinct().Count() != Constants.ComposeNeedAccessoryCount || ids.Count != Constants.ComposeNeedAccessoryCount)
            throw new Refusal(nameof(CommonErrorCode.ComposeAccessoryInsufficient));
        List<PlayerAccessory> used =
        [
            .. ids.Select(id => Find(player, id) ?? throw new Refusal(nameof(CommonErrorCode.AccessoryNotFound))),
        ];
        if (used.Exists(accessory => IsWorn(player, accessory.Id)))
            throw new Refusal(nameof(CommonErrorCode.ComposeAccessoryEquippedOnShip));
        if (used.Exists(accessory => KindOf(accessory)!.SeasonPassExclusive))
            throw new Refusal(nameof(CommonErrorCode.ItemIsRent));
        // The first accessory sets the quality that the rest must share. One that cannot be
        // modified is refused with the same error.
        long quality = KindOf(used[0])!.QualityId;
        if (used.Exists(accessory => KindOf(accessory)!.QualityId != quality || !KindOf(accessory)!.CanModify))
            throw new Refusal(nameof(CommonErrorCode.AccessoryQualityNotSame));
        // Looked up before anything is taken, because the draw below needs at least one candidate,
        // and a quality without a rule has neither cost nor chance.
        List<Accessory> better = Tables.MergeResults(quality + 1);
        if (!Tables.Merges.TryGetValue(quality, out AccessoryComposeConfig? rule) || better.Count == 0)
            throw new Refusal(nameof(CommonErrorCode.InvalidParameter));
        // Counted before the draw, so merges that fail use up the daily number too.
        CountMerge(player);
        player.Items.Take(
            rule.Cost.Id,
            rule.Cost.Value,
            ItemChangedReason.ReasonAccessoryCompose,
            nameof(CommonErrorCode.ComposeCostInsufficient)
        );

        // The accessories go whatever the draw brings; only what comes back differs.
        List<PlayerAccessory> held = player.Get<PlayerAccessories>().Accessories;
        held.RemoveAll(used.Contains);
        // The draw lies from 0 to below 1, so a ratio of 0.3 succeeds for 0.29 but not for 0.3.
        // The reply then carries either the new accessory or the items given back.
        var reply = new ComposeAccessoryResponse { Error = CommonErrorCode.ErrorNone };
        reply.DeleteAccessoryIds.AddRange(ids);
        // The client adds what it reads in the reply, so nothing is pushed.
        if (world.Random.NextDouble() < rule.Ratio)
            held.Add(reply.Accessory = world.Get<Workshop>().Make(player, better[world.Random.Next(better.Count)]));
        else
            reply.FailureBackItems.Add(world.Grants.Give(player, rule.FailureBack, ItemChangedReason.ReasonAccessoryCompose));
        return reply;
    }

    /// <summary>Takes accessories apart. Rented ones may only go when their time is over, and give nothing.</summary>
    public void Recycle(Player player, IReadOnlyList<long> ids)
    {
        // Without Distinct, an id sent twice would be refused the second time, as its accessory is
        // already gone.
        foreach (long id in ids.Distinct())
        {
            PlayerAccessory accessory = Free(player, id);
            if (accessory.SeasonPassExclusive && !Rental.HasExpired(accessory.Attributes, world.Clock.Time))
                throw new Refusal(Constants.PlayerItemIsRent);
            player.Get<PlayerAccessories>().Accessories.Remove(accessory);
            foreach (PlayerItem gain in Tables.RecycleYield([accessory]))
                Gain(player, gain);
        }
    }

    /// <summary>
    /// Uses Find and not Free, so worn accessories can be improved as well; that is why UpdateSlot
    /// has to follow.
    /// </summary>
    public PlayerAccessory Improve(Player player, long id, long targetLevel)
    {
        PlayerAccessory accessory = Find(player, id) ?? throw new Refusal(Constants.PlayerAccessoryNotFound);
        if (!Tables.Rolls.ContainsKey(accessory.PiAccessoryId) || accessory.Values.Count == 0 || accessory.SeasonPassExclusive)
            throw new Refusal(Constants.PlayerAccessoryCantLevelup);
        // The costs cover the whole way to the target level. Null means that the level cannot be
        // reached, and is refused before any item is taken.
        if (targetLevel <= accessory.Level || Tables.GetAccessoryUpgradeCosts(accessory, targetLevel) is not { } costs)
            throw new Refusal(Constants.PlayerAccessoryLevelNotSupport);
        foreach (PlayerItem cost in costs)
            player.Items.Take(cost.Id, cost.Value, ItemChangedReason.UpgradeNewAccessory);
        // Goes level by level because growth is looked up for each level reached: from 3 to 6 it
        // adds the growth of 4, 5 and 6.
        while (accessory.Level < targetLevel)
            world.Get<Workshop>().RaiseLevel(accessory);
        UpdateSlot(player, accessory);
        return accessory;
    }

    /// <summary>Draws the main property anew.</summary>
    public PlayerAccessory Reset(Player player, long id)
    {
        PlayerAccessory accessory = Free(player, id);
        // Growth is added to values when levels rise, so at level 0 the new draw throws none away.
        if (accessory.Level != 0 || KindOf(accessory)!.SeasonPassExclusive)
            throw new Refusal(Constants.PlayerAccessoryResetNotAllowed);
        if (Tables.GetAccessoryResetCosts(accessory) is not { } costs)
            throw new Refusal(Constants.PlayerAccessoryCantReset);
        foreach (PlayerItem cost in costs)
            player.Items.Take(cost.Id, cost.Value, ItemChangedReason.ResetNewAccessory);
        world.Get<Workshop>().RollMajor(accessory, Tables.Rolls[accessory.PiAccessoryId]);
        accessory.ResetCount++;
        return accessory;
    }

    /// <summary>Makes room for more precision parts.</summary>
    public void EnlargePartsBox(Player player)
    {
        long level = player.Info.PrecisionPartsBoxLevel;
        if (!Tables.PartsBox.ContainsKey(level + 1))
            throw new Refusal(Constants.PlayerItemLevelMax);
        // The price stands in the row of the present level: going from 2 to 3 needs row 3 to exist
        // but charges what row 2 lists. Without a row for the present level nothing is charged.
        foreach (PlayerItem cost in Tables.PartsBox.GetValueOrDefault(level)?.UpgradeItems ?? [])
            player.Items.Take(cost.Id, cost.Value, ItemChangedReason.UpgradePrecisionPartsBox);
        player.Info.PrecisionPartsBoxLevel = level + 1;
    }

    /// <summary>
    /// Precision parts are cut to the room left in the box, and the rest is lost: a gain of 50 with
    /// room for 30 adds 30. The room is worked out anew for each gain, so parts from accessories
    /// recycled just before count.
    /// </summary>
    private void Gain(Player player, PlayerItem gain)
    {
        long amount = gain.Value;
        if (gain.Id == FixedItemIds.PrecisionParts)
            amount = Math.Min(amount, Tables.RoomInBox(player.Info.PrecisionPartsBoxLevel, player.Items.Count(gain.Id)));
        if (amount > 0)
            player.Items.Add(gain.Id, amount, ItemChangedReason.ReasonAccessoryRecovery);
    }

    /// <summary>
    /// Keeps one counter and the day it belongs to. On another day, or if the stored day cannot be
    /// read, counting starts again from 0. With a maximum of 10, a count of 9 still passes and
    /// becomes 10, and the next merge that day is refused.
    /// </summary>
    private void CountMerge(Player player)
    {
        PlayerInfo info = player.Info;
        var today = DateOnly.FromDateTime(world.Clock.Now);
        bool isToday = (DateOnly.TryParse(info.compose_accessory_last_time, out DateOnly last) ? last : s_never) == today;
        int merges = isToday ? info.compose_accessory_count_every_day : 0;
        if (merges >= world.Tables.Number("compose_accessory_max_count"))
            throw new Refusal(nameof(CommonErrorCode.InvalidParameter));
        (info.compose_accessory_count_every_day, info.compose_accessory_last_time) = (merges + 1, today.ToString("yyyy-MM-dd"));
    }

    /// <summary>An accessory that no ship wears.</summary>
    private static PlayerAccessory Free(Player player, long id) =>
        Find(player, id) is not { } accessory ? throw new Refusal(Constants.PlayerAccessoryNotFound)
        : IsWorn(player, id) ? throw new Refusal(Constants.PlayerAccessoryInused)
        : accessory;

    private static PlayerAccessory? Find(Player player, long id) => player.Get<PlayerAccessories>().Accessories.Find(held => held.Id == id);

    /// <summary>
    /// Compares ids, not objects, since a ship may hold another copy. An empty slot matches
    /// nothing.
    /// </summary>
    private static bool IsWorn(Player player, long id) =>
        player.Ships.Exists(ship => ship.Accessories.Exists(slot => slot.Accessory?.Id == id));

    /// <summary>A ship carries its own copy of what it wears.</summary>
    private static void UpdateSlot(Player player, PlayerAccessory accessory)
    {
        foreach (PlayerShip ship in player.Ships)
            if (ship.Accessories.Find(slot => slot.Accessory?.Id == accessory.Id) is { } slot)
                slot.Accessory = accessory;
    }

    /// <summary>
    /// Null if the catalogue lacks the id or has another sort of item under it. Fit refuses such an
    /// accessory, while the other callers rely on a kind being there.
    /// </summary>
    private Accessory? KindOf(PlayerAccessory accessory) =>
        world.Tables.Catalogue.Items.GetValueOrDefault(accessory.PiAccessoryId) as Accessory;
}
