/*
 * Turns a player's requests about ships, their fittings and their paint into calls on the
 * shipyard, the outfitter, the paint shop and the harbour. Every method runs inside world.Serve,
 * which supplies the player for the session. Research and Exchange first decide here which office
 * is responsible, and throw a Refusal for what fits none; the others pass the request straight on.
 * GetShip alone looks up a player by an id from the request, and answers a missing owner or ship
 * with one marked Expired instead of refusing.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Ships;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <remarks>The player's ships.</remarks>
public sealed partial class PlayerService
{
    private readonly Shipyard _shipyard = world.Get<Shipyard>();
    private readonly Outfitter _outfitter = world.Get<Outfitter>();
    private readonly PaintShop _paint = world.Get<PaintShop>();

    /// <summary>
    /// Harbour.Equip finds the ship through OwnShip, then writes its id both to the item
    /// "equiped_ship_id" and to the player's info, so the two agree. Go through it rather than set
    /// either alone.
    /// </summary>
    public SimpleResponse SetEquipedShip(Session caller, long shipId) => world.Serve(caller, player => world.Harbour.Equip(player, shipId));

    public ResearchResponse Research(Session caller, ResearchRequest request) =>
        world.Serve(
            caller,
            player =>
            {
                // The type decides which fields count: a ship needs ItemId and AgreedPrice, a
                // component also MinorItemId and PriceId. Any other type is refused before an
                // office is called.
                if (request.Type == ResearchType.ship)
                    _shipyard.Buy(player, request.ItemId, request.AgreedPrice);
                else if (request.Type == ResearchType.component)
                    _shipyard.ResearchComponent(player, request.ItemId, request.MinorItemId, request.PriceId, request.AgreedPrice);
                else
                    throw new Refusal(nameof(ResearchResponse.ResearchError.InvalidItem));
                // Reached only when the chosen call has returned, so Ready needs no check of its
                // own.
                return new ResearchResponse { Ready = true };
            }
        );

    public SimpleResponse Exchange(Session caller, ExchangeRequest request) =>
        world.Serve(
            caller,
            player =>
            {
                // The target is looked up before anything else, because its catalogue entry, not
                // the client, says whether it is a ship.
                if (!world.Tables.Catalogue.Items.TryGetValue(request.TargetItemId, out Rules.Catalogue.Item? target))
                    throw new Refusal(Constants.ExchangeNotExist);
                // ResearchShip takes no count, so a ship must be asked for exactly once: a Count
                // of 0 or 2 is refused, 1 goes on. For other items the count is handed to the
                // outfitter.
                if (target.IsShip && request.Count != 1)
                    throw new Refusal(Constants.InvalidGoodCount);
                // The indexer relies on every ship item having an entry in ShipsById under the
                // same id. PlayerShipId matters only in this branch.
                if (target.IsShip)
                    _shipyard.ResearchShip(player, world.Tables.Catalogue.ShipsById[target.Id], request.PlayerShipId);
                else
                    _outfitter.Exchange(player, target, request.Count);
            }
        );

    public SimpleResponse SellShip(Session caller, long shipId) => world.Serve(caller, player => _shipyard.Sell(player, shipId));

    public SimpleResponse SetEliteShips(Session caller, Ints ships) =>
        world.Serve(caller, player => _shipyard.DeclareElite(player, ships.Values));

    public SimpleResponse ExchangeBattleExperience(Session caller, ExchangeBattleExperienceRequest request) =>
        world.Serve(caller, player => _shipyard.ExchangeExperience(player, request.Count, request.DecreaseShipExperiences));

    public SimpleResponse SetShipInuseComponent(Session caller, SetShipComponentRequest request) =>
        world.Serve(caller, player => _outfitter.UseComponent(player, request));

    public SimpleResponse SetShipConsuem(Session caller, ShipConsumeRequest request) =>
        world.Serve(caller, player => _outfitter.Load(player, request));

    public SimpleResponse SetShipConsuemDecoration(Session caller, SetShipDecorationRequest request) =>
        world.Serve(caller, player => _paint.Paint(player, request));

    public SimpleResponse SetShipHideDecoration(Session caller, SetHideDecorationRequest request) =>
        world.Serve(caller, player => _paint.HidePaint(player, request));

    public RecycleDecorationResponse RecycleDecorations(Session caller, RecycleDecorationRequest request) =>
        world.Serve(caller, player => _paint.RecyclePaint(player, request));

    /// <summary>A ship as others need it, for example to borrow it.</summary>
    public PlayerShip GetShip(Session caller, GetShipRequest request) =>
        world.Serve(
            caller,
            player =>
                player.Transaction.Find(request.PlayerId) is { } owner && owner.FindShip(request.PlayerShipId) is { } ship
                    ? world.Crew.WithCrew(owner, ship)
                    : new PlayerShip { Status = ShipStatus.Expired }
        );
}
