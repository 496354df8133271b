/*
 * Moves a player up one research line, ship by ship, until the goal or until something cannot be
 * paid. Work repeats TryAdvance, which takes the Flagship, researches the parts that lead to the
 * next ship, exchanges for that ship and buys it. When no step succeeds any more, Man crews the
 * best ship. Progress is not stored here: it is read from the player's ships each time, so Work
 * can be called again after more battles and carries on where it stopped. Milestones receives what
 * was reached and which shortage stopped him.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Ships;
using Ostrel.Server.Tests;

namespace Ostrel.Career.Bench;

/// <summary>Researches and buys the ships of one line, as far as the player can pay.</summary>
internal sealed class ShipPurchases
{
    private const long BerthGood = 21001;

    private readonly TestServer _server;
    private readonly TestPlayer _player;
    private readonly Milestones _milestones;
    private readonly List<ShipProto> _line = [];

    public ShipPurchases(TestServer server, TestPlayer player, Milestones milestones, string goal)
    {
        (_server, _player, _milestones) = (server, player, milestones);
        // Walks back from the goal through the first predecessor of each ship and inserts at the
        // front, so a goal C after B after A gives A, B, C. The other members rely on this order,
        // with the goal last.
        for (ShipProto? type = Catalogue.ShipOf(goal)!; type is not null; type = type.PreShipProtos.FirstOrDefault())
            _line.Insert(0, type);
    }

    private ItemCatalogue Catalogue => _server.Server.World.Tables.Catalogue;

    /// <summary>The best ship of the line that he has; before that his first ship.</summary>
    public (PlayerShip Ship, ShipProto Type) Flagship
    {
        get
        {
            List<PlayerShip> ships = _player.Ships;
            // Searches from the goal downwards, so the first match is the furthest ship, and only
            // ships with status Normal count. The fallback is evaluated even when it is not
            // needed, so the player must have at least one ship.
            return _line
                .AsEnumerable()
                .Reverse()
                .Select(type => (Ship: ships.Find(ship => ship.PiShipId == type.ShipProtoId && ship.Status == ShipStatus.Normal), type))
                .Where(entry => entry.Ship is not null)
                .Select(entry => (entry.Ship!, entry.type))
                .DefaultIfEmpty((ships[0], Catalogue.ShipsById[ships[0].PiShipId]))
                .First();
        }
    }

    public bool IsDone => Flagship.Type == _line[^1];

    public void Work()
    {
        while (TryAdvance()) { }
        Man(Flagship.Ship);
    }

    /// <returns>Whether he has a new ship.</returns>
    private bool TryAdvance()
    {
        (PlayerShip ship, ShipProto type) = Flagship;
        // A first ship outside the line has index -1, so the next is element 0, the start of the
        // line. At the goal the index is past the end, and the null ends the loop in Work.
        if (_line.ElementAtOrDefault(_line.IndexOf(type) + 1) is not { } next)
            return false;
        // One better gun, or what stands for it, and then the hulls that lead on.
        Item? weapon = type.CanEquipItemList.Find(item =>
            item.SubFamilie.KeyName is "gun" or "torpedo" or "bomber_airplane" && !type.DefualtEquipItemList.Contains(item)
        );
        // The weapon is the first fitting one that the ship does not have by default; OfType drops
        // it if there is none. All then stops at the first part that cannot be researched, so
        // later parts are not paid for.
        Item[] parts = [.. new[] { weapon }.OfType<Item>(), .. next.UnlockInfos.Select(info => Catalogue.Items[info.UnlockByItemId])];
        if (!parts.All(part => Research(ship, type, part)))
            return false;

        // An earlier attempt may have got through the exchange and failed in Buy; the ship is then
        // already in the list, in whatever status, and the exchange is not repeated.
        if (!_player.Ships.Exists(held => held.PiShipId == next.ShipProtoId))
        {
            var wanted = new ExchangeRequest
            {
                TargetItemId = next.ShipProtoId,
                PlayerShipId = next.PreShipProtos.Contains(type) ? ship.Id : 0,
                Count = 1,
            };
            if (!_player.Call<SimpleResponse>("Player.Exchange", wanted).Success)
                return false;
        }
        return Buy(next);
    }

    /// <summary>With all that comes before the part.</summary>
    private bool Research(PlayerShip ship, ShipProto type, Item part)
    {
        // A known part ends the recursion without a request. The ship is looked up again by id, as
        // the steps before may have added parts.
        if (Shipyard.Knows(_player.Ships.Find(held => held.Id == ship.Id)!, part.Id))
            return true;
        // Depth first: if a part needs B and B needs A, the requests go out as A, B, part. One
        // refusal stops the whole chain, but what was researched before it stays for the next
        // attempt.
        if (!part.PreComponentItems(type.ShipProtoId).All(earlier => Research(ship, type, earlier)))
            return false;
        var request = new ResearchRequest
        {
            Type = ResearchType.component,
            ItemId = part.Id,
            MinorItemId = type.ShipProtoId,
        };
        ResearchResponse reply = _player.Call<ResearchResponse>("Player.Research", request);
        // A new part is fitted at once. Of the refusals only a lack of money is recorded; the
        // others just return false.
        if (reply.Ready)
            _player.Do(
                "Player.SetShipInuseComponent",
                new SetShipComponentRequest
                {
                    PlayerShipId = ship.Id,
                    ShipComponentId = part.SubFaimilyId,
                    ShipComponentItemId = part.Id,
                }
            );
        else if (reply.Error == ResearchResponse.ResearchError.InsufficientBalance)
            _milestones.Stop("gold for parts");
        return reply.Ready;
    }

    private bool Buy(ShipProto type)
    {
        var request = new ResearchRequest { Type = ResearchType.ship, ItemId = type.ShipProtoId };
        ResearchResponse reply = _player.Call<ResearchResponse>("Player.Research", request);
        // Without a free berth he buys one, or sells a ship if that is refused, and then sends the
        // same request once more. The checks below judge the latest reply, so a second refusal for
        // lack of money is recorded too.
        if (reply.Error == ResearchResponse.ResearchError.InsufficientShipSeats && !reply.Ready)
        {
            if (!_player.Call<SimpleResponse>("Player.BuyGood", new BuyGoodRequest { GoodId = BerthGood, Count = 1 }).Success)
            {
                _milestones.Stop("berths");
                SellOldest();
            }
            reply = _player.Call<ResearchResponse>("Player.Research", request);
        }
        if (reply.Error == ResearchResponse.ResearchError.InsufficientBalance && !reply.Ready)
            _milestones.Stop("gold for ships");
        if (!reply.Ready)
            return false;
        _milestones.Reach("a new ship");
        _milestones.Reach($"grade {type.Stars}");
        return true;
    }

    /// <summary>
    /// Chooses by the lowest Stars, not by age; among equals MinBy takes the first in the list.
    /// Only ships with status Normal are offered, and there must be one.
    /// </summary>
    private void SellOldest() =>
        _player.Call<SimpleResponse>("Player.SellShip", _player.Ships.Where(ship => ship.Status == ShipStatus.Normal).MinBy(StarsOf)!.Id);

    private long StarsOf(PlayerShip ship) => Catalogue.ShipsById[ship.PiShipId].Stars;

    /// <summary>
    /// As many slots as the type has stations counts as fully manned, and nothing is sent.
    /// Otherwise sailors are inherited first and the full call-up follows, whatever the first reply
    /// was.
    /// </summary>
    private void Man(PlayerShip ship)
    {
        if (ship.SailorSlots.Count == Catalogue.ShipsById[ship.PiShipId].SailorStaions.Count)
            return;
        _player.Call<SimpleResponse>("Sailor.Inherit", new SailorInheritRequest { PlayerShipId = ship.Id });
        if (_player.Call<CallUpFullResponse>("Sailor.CallUpFull", ship.Id).Error == Constants.SailorCostNotEnough)
            _milestones.Stop("gold for a crew");
        else
            _milestones.Reach("a full crew on a new ship");
    }
}
