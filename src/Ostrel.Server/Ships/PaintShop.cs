using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Live;
using Ostrel.Server.World;

namespace Ostrel.Server.Ships;

/// <summary>The skins of ships. One that any ship can wear lasts for a number of battles, a ship's own for ever.</summary>
public sealed class PaintShop(GameWorld world, Outfitter outfitter)
{
    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    /// <summary>Paints the ship in a skin that the player has; 0 takes the paint off.</summary>
    public void Paint(Player player, SetShipDecorationRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        if (request.DecorationId != 0)
        {
            if (!Catalogue.PatternsFor(ship.PiShipId).Any(skin => skin.Id == request.DecorationId))
                throw new Refusal(Constants.DecorationInvalidItemId);
            if (player.Items.Count(request.DecorationId) < 1)
                throw new Refusal(Constants.PlayerShipDecorationNotFound);
        }
        (ship.DecorationItemId, ship.DecorationAutoSupply) = (request.DecorationId, request.AutoSupply);
    }

    public void HidePaint(Player player, SetHideDecorationRequest request)
    {
        PlayerShip ship = player.OwnShip(request.PlayerShipId);
        if (!Catalogue.ShipsById[ship.PiShipId].CanBuyByDiamond)
            throw new Refusal(Constants.InvalidInputParameter);
        ship.DecorationHide = request.Hide;
    }

    /// <summary>Turns further copies of a ship's own skin into other items. Each copy gives the next step of the skin's list.</summary>
    public RecycleDecorationResponse RecyclePaint(Player player, RecycleDecorationRequest request)
    {
        if (
            !Catalogue.Patterns.TryGetValue(request.DecorationId, out Pattern? skin)
            || skin.RecycleItems.Count == 0
            || skin.ExclusiveShipId != request.ShipId
        )
            throw new Refusal(Constants.DecorationInvalidItemId);
        if (request.RecycleCount < 1 || player.Items.Find(skin.Id) is not { } held || held.Value <= request.RecycleCount)
            throw new Refusal(Constants.PlayerItemsNotEnough);
        long done = Pattern.RecycledSoFar(held);
        var gains = skin.RecycleYield(held, request.RecycleCount)
            .GroupBy(item => item.Id)
            .Select(items => new PlayerItem
            {
                Id = items.Key,
                Value = items.Sum(item => item.Value),
                Attributes = "",
            })
            .ToList();
        Pattern.Remember(held, Pattern.Recycled, done + request.RecycleCount);
        player.Items.Take(skin.Id, request.RecycleCount, ItemChangedReason.RecycleDecoration);
        var reply = new RecycleDecorationResponse
        {
            Success = true,
            Decoration = held,
            ChangedItems = new PlayerItems(),
        };
        reply.ChangedItems.Items.AddRange(world.Grants.Give(player, gains, ItemChangedReason.RecycleDecoration));
        return reply;
    }

    /// <summary>
    /// Counts a battle in which a ship wore her skin. All ships share the coats that the player has. The last is bought again if one of those
    /// that wear it is set to that, and only the ship that wore it off may have to go without; else it is gone from all.
    /// </summary>
    /// <param name="fought">The ship as she entered the battle. She may have been painted anew since.</param>
    public void WearOff(Player player, PlayerShip fought)
    {
        if (
            !Catalogue.Patterns.TryGetValue(fought.DecorationItemId, out Pattern? skin)
            || !skin.WearsOff
            || player.Items.Find(skin.Id) is not { Value: > 0 } held
        )
            return;
        bool isCoatGone = Pattern.BattlesWorn(held) + 1 >= Pattern.BattlesPerCoat;
        Pattern.Remember(held, Pattern.Battles, isCoatGone ? 0 : Pattern.BattlesWorn(held) + 1);
        player.Items.Note(skin.Id, 0, ItemChangedReason.ReasonSetShipDecoration);
        if (!isCoatGone)
            return;
        player.Items.Take(skin.Id, 1, ItemChangedReason.ReasonSetShipDecoration);
        if (held.Value > 0)
            return;
        List<PlayerShip> painted = player.Ships.FindAll(ship => ship.DecorationItemId == skin.Id);
        bool isRenewed =
            painted.Exists(static ship => ship.DecorationAutoSupply)
            && outfitter.TryRestock(player, Catalogue.Items[skin.Id], ItemChangedReason.ReasonAutoSupplyDecoration);
        if (isRenewed)
            painted.RemoveAll(ship => ship.Id != fought.Id || ship.DecorationAutoSupply);
        foreach (PlayerShip ship in painted)
        {
            (ship.DecorationItemId, ship.DecorationAutoSupply) = (0, false);
            player.Push(Commands.Player.ShipDecorationChanged, new ShipDecorationChange { PlayerShipId = ship.Id });
        }
        if (!isRenewed || painted.Count > 0)
            Marquee.Tell(player, MarqueeType.MarqueeGm, "paint_worn_off");
    }
}
