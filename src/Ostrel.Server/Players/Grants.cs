/*
 * Turns reward entries into what they stand for. Give looks up the item and takes the first branch
 * that fits: ships, components, sailors and accessories have helpers here, fuel, energy and VIP
 * experience go to the objects that keep them, and the rest is counted among the player's items. A
 * ship or component he has no use for becomes battle experience. Whatever the branch, season
 * passes then begin and ActivityOffice is told. RedeemStoredCards works on items already held.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Gear;
using Ostrel.Server.Live;
using Ostrel.Server.Seasons;
using Ostrel.Server.Ships;
using Ostrel.Server.World;

namespace Ostrel.Server.Players;

/// <summary>
/// Gives players what tables and goods name as items. Most of it is counted; ships, sailors, accessories, components, fuel and
/// experience cards become what they stand for.
/// </summary>
public sealed class Grants(GameWorld world)
{
    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    /// <returns>What was given, for the player to see.</returns>
    public List<PlayerItem> Give(Player player, IEnumerable<PlayerItem> rewards, ItemChangedReason reason) =>
        [.. rewards.Select(reward => Give(player, reward, reason))];

    /// <inheritdoc cref="Give(Player, IEnumerable{PlayerItem}, ItemChangedReason)"/>
    /// <param name="nation">Of sailors who can be of any; 0 for that of the player's ship.</param>
    public PlayerItem Give(Player player, PlayerItem reward, ItemChangedReason reason, long nation = 0)
    {
        // A copy, because the reward may belong to a table and the replaced mark below must not be
        // set on it.
        var given = new PlayerItem
        {
            Id = reward.Id,
            Value = reward.Value,
            Duration = reward.Duration,
            Attributes = "",
        };
        if (!Catalogue.Items.TryGetValue(reward.Id, out Item? item))
            throw new InvalidOperationException($"no item has the id {reward.Id}");
        // The helpers return false when they paid battle experience instead, so IsReplacedSilver
        // is true just then.
        if (item.IsShip)
            given.IsReplacedSilver = !GiveShip(player, Catalogue.ShipsById[item.Id], reward, reason);
        else if (item.IsComponent)
            given.IsReplacedSilver = !GiveComponent(player, item, reward, reason);
        else if (item.IsSailor)
            GiveSailors(player, item, reward.Value, nation);
        else if (item is Accessory accessory)
            GiveAccessories(player, accessory, reward.Value);
        else if (item.KeyName == "fuel")
            world.Get<FuelTank>().Add(player, reward.Value);
        else if (item.KeyName == "day_remain_pvp_energy")
            world.Get<BattleDay>().AddEnergy(player, (int)reward.Value);
        else if (item.KeyName == "vip_experience")
            world.Vip.AddExperience(player, reward.Value);
        else if (IsExperienceCard(item))
            player.Items.Add(world.Tables.ItemId("experience"), item.value * reward.Value, reason);
        else
            player.Items.Add(item.Id, reward.Value, reason);
        // Comes on top of the branches above, so a pass is also handed out as the item it is.
        if (SeasonPassOffice.IsPass(item))
            world.Get<SeasonPassOffice>().Begin(player, item);
        world.Get<ActivityOffice>().OnItemGranted(player, item, reward.Value);
        return given;
    }

    /// <summary>Earlier versions only stored experience cards. What is left of them counts now.</summary>
    public void RedeemStoredCards(Player player)
    {
        // ToList fixes the set of cards first, so the loop holds even if setting the experience
        // alters the player's items.
        foreach (PlayerItem held in player.Get<PlayerItems>().Items.Where(held => held.Value > 0).ToList())
        {
            if (!Catalogue.Items.TryGetValue(held.Id, out Item? card) || !IsExperienceCard(card))
                continue;
            // Two cards worth 500 each add 1000. Setting the held number to 0 keeps a second call
            // from counting them again.
            player.Items.Set("experience", player.Items["experience"] + (card.value * held.Value));
            held.Value = 0;
        }
    }

    private static bool IsExperienceCard(Item item) => item.SubFamilie.KeyName == "experience";

    /// <returns>False when the player had the ship and got battle experience in its place.</returns>
    private bool GiveShip(Player player, ShipProto type, PlayerItem reward, ItemChangedReason reason)
    {
        // The pattern also fits null, so a player without the ship and one who has it only for a
        // time both get it.
        if (player.Ships.Find(ship => ship.PiShipId == type.ShipProtoId) is not { IsPermanent: true })
        {
            world.Harbour.Hand(player, type, reward.Duration);
            return true;
        }
        // The exchange starts from the ship's price, in gold if it has no BuyPrice, and its result
        // is multiplied by the number of ships given.
        var price = new PlayerItem { Id = type.BuyPrice?.ItemId ?? FixedItemIds.Gold, Value = type.PriceValue };
        PlayerItem experience = Util.ShipExchangeToBtlExp(price, world.Tables.Number("ship_exchange_btlexp_rate"), reward.Duration);
        player.Items.Add(experience.Id, experience.Value * reward.Value, reason);
        return false;
    }

    /// <returns>False when no ship of the player lacked the component.</returns>
    private bool GiveComponent(Player player, Item component, PlayerItem reward, ItemChangedReason reason)
    {
        // Picks the first ship in normal status that can carry the component and does not know it
        // yet. Only when there is none does the exchange below apply.
        PlayerShip? ship = player.Ships.Find(ship =>
            ship.Status == ShipStatus.Normal && component.EquipTargetShips.Contains(ship.PiShipId) && !Shipyard.Knows(ship, component.Id)
        );
        if (ship is not null)
        {
            world.Harbour.Teach(ship, component);
            player.ShipChanged(ship);
            return true;
        }
        // The first research cost serves as the price; a component without any is exchanged as 0
        // gold.
        Price? cost = Catalogue.GetResearchCosts(component).FirstOrDefault();
        PlayerItem experience = Util.ShipComponentToBtlExp(
            new PlayerItem { Id = cost?.ItemId ?? FixedItemIds.Gold, Value = cost?.PriceValue ?? 0 },
            world.Tables.Number("ship_component_btlexp_rate"),
            reward.Duration
        );
        player.Items.Add(experience.Id, experience.Value * reward.Value, reason);
        return false;
    }

    private void GiveSailors(Player player, Item item, long count, long nation)
    {
        if (world.Crew.Find(item.extend) is not { } sailor)
            throw new InvalidOperationException($"no sailor has the id {item.extend}");
        // An unknown nation gives way to that of the player's current ship, or to 1 when that ship
        // is not in the catalogue.
        if (!Catalogue.Nations.ContainsKey(nation))
            nation = Catalogue.ShipsById.TryGetValue(player.Info.PiShipId, out ShipProto? ship) ? ship.NationId : 1;
        // Experience sailors are enlisted in one call with their number; of others, three mean
        // three calls.
        if (sailor.Type == NewbieSailorType.ExperienceSailor)
            world.Crew.Enlist(player, sailor, nation, (int)count);
        else
            for (long i = 0; i < count; i++)
                world.Crew.Enlist(player, sailor, nation);
    }

    private void GiveAccessories(Player player, Accessory accessory, long count)
    {
        // Workshop makes each piece separately, so two of a kind are two entries in the player's
        // list.
        for (long i = 0; i < count; i++)
        {
            PlayerAccessory made = world.Get<Workshop>().Make(player, accessory);
            player.Get<PlayerAccessories>().Accessories.Add(made);
            player.Collect(Commands.Player.AccessoryChanged, change => change.Accessories.Add(made));
        }
    }
}
