/*
 * Takes ships through research, purchase, fitting and sale by way of client requests, with
 * expected prices and requirements read from the server's catalogue. A ship is obtained in two
 * steps: Player.Exchange adds it as researched once its components are known, then Player.Research
 * with the ship's id buys it. Components are researched by the same request with another type, and
 * WithEarlier puts them into a workable order.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using static Orvanta.Common.proto.ResearchResponse;

namespace Ostrel.Server.Tests;

public sealed class ShipTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public ShipTests() => _player = _server.LogIn();

    private ItemCatalogue Catalogue => _server.Server.World.Tables.Catalogue;

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Research_leads_from_one_ship_to_the_next_which_is_then_bought_fitted_and_sold()
    {
        ShipProto next = Catalogue.ShipOf("Sampson")!;
        // An unlock entry names a component and the ship on which it is researched. The ship of
        // the first entry serves for all of them here.
        long first = next.UnlockInfos[0].UnlockByShipProtoId;
        PlayerShip erie = _player.Ships.Single(ship => ship.PiShipId == first);
        var order = new ExchangeRequest
        {
            TargetItemId = next.ShipProtoId,
            PlayerShipId = erie.Id,
            Count = 1,
        };
        // Refused because the components have not been researched yet.
        Assert.Equal(Constants.PlayerShipPreComponentNotFound, _player.Refused("Player.Exchange", order));
        _server.Give(_player, ("battle_experience", 1_000_000), ("gold", 10_000_000));

        // WithEarlier places requirements first: if C needs B and B needs A, the order is A, B, C.
        // A component needed by several others is kept once.
        foreach (Item component in WithEarlier(next.UnlockInfos.Select(unlock => Catalogue.Items[unlock.UnlockByItemId]), first))
        {
            var research = new ResearchRequest
            {
                Type = ResearchType.component,
                ItemId = component.Id,
                MinorItemId = first,
                PriceType = "normal",
            };
            // Already researched is accepted too, since the chain may contain components that the
            // player has from the start.
            Assert.Contains(Call(research), new[] { ResearchError.None, ResearchError.Researched });
        }
        _player.Do("Player.Exchange", order);
        Assert.Equal(ShipStatus.Researched, _player.Push<PlayerShips>().Ships.Single().Status);

        // Noted after the exchange, so that the difference below is the price of the purchase
        // alone.
        long gold = _player.Count(FixedItemIds.Gold);
        // With no Type given, the request concerns the ship itself and buys it. Sent again, it
        // reports the ship as researched.
        Assert.Equal(ResearchError.None, Call(new ResearchRequest { ItemId = next.ShipProtoId, PriceType = "normal" }));
        Assert.Equal(gold - next.PriceValue, _player.Count(FixedItemIds.Gold));
        Assert.Equal(ResearchError.Researched, Call(new ResearchRequest { ItemId = next.ShipProtoId, PriceType = "normal" }));

        PlayerShip sampson = _player.Ships.Single(ship => ship.PiShipId == next.ShipProtoId);
        _player.Do("Player.SellShip", sampson.Id);
        // The sale returns a percentage of the price. The multiplication comes first because in
        // whole numbers a rate below 100 divided by 100 would be 0.
        Assert.Equal(
            gold - next.PriceValue + (next.PriceValue * _server.Server.World.Tables.Number("ship_sell_rate") / 100),
            _player.Count(FixedItemIds.Gold)
        );
        Assert.Equal(Constants.PlayerShipNotFound, _player.Refused("Player.SetEquipedShip", sampson.Id));
    }

    [Fact]
    public void Every_ship_can_be_obtained_by_research_and_purchase()
    {
        const int Plenty = 1_000_000_000;
        _server.Give(
            _player,
            ("battle_experience", Plenty),
            ("gold", Plenty),
            ("diamond", Plenty),
            ("point", Plenty),
            ("crystal", Plenty),
            ("ship_seats", 1000)
        );
        // Ships owned at the start are noted before the loop, as they need no purchase.
        HashSet<long> delivered = [.. _player.Ships.Select(ship => ship.PiShipId)];

        // Ships with fewer stars come first, so that the components leading to a later ship are
        // already researched when its turn comes.
        foreach (ShipProto type in Catalogue.Ships.OrderBy(ship => ship.Stars).ThenBy(ship => ship.ShipProtoId))
        {
            // Ships sold for diamonds skip this step and are bought directly. The others go
            // through it even if the player owns them from the start.
            if (!type.CanBuyByDiamond)
                _player.Do("Player.Exchange", new ExchangeRequest { TargetItemId = type.ShipProtoId, Count = 1 });
            if (!delivered.Contains(type.ShipProtoId))
                Assert.Equal(ResearchError.None, Call(new ResearchRequest { ItemId = type.ShipProtoId }));
            // What the ship is delivered with needs no research. The rest goes by rising quality,
            // so that simpler components precede those that build on them.
            foreach (Item component in type.CanEquipItemList.Except(type.DefualtEquipItemList).OrderBy(item => item.QualityId))
                Assert.Equal(
                    ResearchError.None,
                    Call(
                        new ResearchRequest
                        {
                            Type = ResearchType.component,
                            ItemId = component.Id,
                            MinorItemId = type.ShipProtoId,
                        }
                    )
                );
        }

        // Only bought ships have the status Normal; one that was merely researched would leave the
        // count short.
        Assert.Equal(Catalogue.Ships.Count, _player.Ships.Count(ship => ship.Status == ShipStatus.Normal));
    }

    [Fact]
    public void Every_nation_has_a_first_ship_that_anybody_can_get()
    {
        _server.Give(_player, ("gold", 1_000_000), ("ship_seats", 20));
        // Having no unlock entries means that no other ship leads here, so gold and a berth must
        // be enough.
        foreach (ShipProto first in Catalogue.Ships.Where(ship => ship.UnlockInfos.Count == 0 && !ship.CanBuyByDiamond))
        {
            if (_player.Ships.Exists(ship => ship.PiShipId == first.ShipProtoId))
                continue;
            _player.Do("Player.Exchange", new ExchangeRequest { TargetItemId = first.ShipProtoId, Count = 1 });
            Assert.Equal(ResearchError.None, Call(new ResearchRequest { ItemId = first.ShipProtoId, PriceType = "normal" }));
        }
        // There is no exchange for this ship at all, which is a different answer from the one for
        // missing components.
        Assert.Equal(
            Constants.ExchangeNotExist,
            _player.Refused("Player.Exchange", new ExchangeRequest { TargetItemId = _server.Id("Hood"), Count = 1 })
        );
    }

    [Fact]
    public void Ships_that_take_a_berth_need_a_free_one_and_further_berths_cost_more()
    {
        _server.Give(_player, ("diamond", 10_000), ("point", 10_000));
        Assert.Equal(ResearchError.None, Call(new ResearchRequest { ItemId = _server.Id("Hai Chi") }));
        long paid = 0;
        for (int purchase = 1; purchase <= 3; purchase++)
        {
            long before = _player.Count(FixedItemIds.Diamond);
            _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = 21001, Count = 1 });
            // The price must rise strictly: each purchase is compared with the one before, and the
            // first only has to cost more than nothing.
            Assert.True(before - _player.Count(FixedItemIds.Diamond) > paid);
            paid = before - _player.Count(FixedItemIds.Diamond);
        }
        // Five berths and one from each of the three purchases.
        Assert.Equal(5 + 3, _player.Count(_server.Id("ship_seats")));
    }

    [Fact]
    public void Only_what_the_player_has_can_be_fitted()
    {
        PlayerShip ship = _player.Ships[0];
        PlayerShipComponent used = ship.Components!.InuseComponents[0];
        // Picks a component for the same slot that this ship could carry, so the refusal can only
        // be due to the player not having it.
        long other = Catalogue
            .ShipsById[ship.PiShipId]
            .CanEquipItemList.First(item => item.SubFaimilyId == used.ComponentType && item.Id != used.InuseComponentId)
            .Id;
        Assert.Equal(
            Constants.PlayerShipComponentNotFound,
            _player.Refused(
                "Player.SetShipInuseComponent",
                new SetShipComponentRequest
                {
                    PlayerShipId = ship.Id,
                    ShipComponentId = used.ComponentType,
                    ShipComponentItemId = other,
                }
            )
        );
        Assert.Equal(
            Constants.PlayerShipDecorationNotFound,
            _player.Refused(
                "Player.SetShipConsuemDecoration",
                new SetShipDecorationRequest { PlayerShipId = ship.Id, DecorationId = _server.Id("arctic_white") }
            )
        );
        // Another player's ship is answered like one that does not exist.
        Assert.Equal(Constants.PlayerShipNotFound, _server.LogIn("thief").Refused("Player.SetEquipedShip", ship.Id));

        _server.Give(_player, ("gold", 100_000));
        _player.Do(
            "Player.Exchange",
            new ExchangeRequest
            {
                TargetItemId = _server.Id("arctic_white"),
                PlayerShipId = ship.Id,
                Count = 1,
            }
        );
        // The same request that was refused above succeeds once the decoration has been acquired
        // for this ship.
        _player.Do(
            "Player.SetShipConsuemDecoration",
            new SetShipDecorationRequest { PlayerShipId = ship.Id, DecorationId = _server.Id("arctic_white") }
        );
        Assert.Equal(_server.Id("arctic_white"), _player.Ships[0].DecorationItemId);
    }

    private ResearchError Call(ResearchRequest request) => _player.Call<ResearchResponse>("Player.Research", request).Error;

    /// <summary>Components after those that have to be researched before them.</summary>
    private static IEnumerable<Item> WithEarlier(IEnumerable<Item> components, long ship) =>
        components.SelectMany(component => WithEarlier(component.PreComponentItems(ship), ship).Append(component)).Distinct();
}
