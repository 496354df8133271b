/*
 * Sets up a fresh player step by step: basic info, a full tank, the ships of the table, its other
 * items, crews and a welcome mail. Ships must come before the other items, because Grants takes
 * the nation of sailors from the current ship. Crews come after both, so that FillStations can use
 * sailors among the gifts before it calls up new ones.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.World;

namespace Ostrel.Server.Players;

/// <summary>Sets new players up: with ships, a full crew on each, money and supplies, as the table says.</summary>
public sealed class NewPlayers(GameWorld world)
{
    private readonly List<PlayerItem> _items = world.Tables.Read(
        "SelectNewPlayerItems",
        row => new PlayerItem { Id = row.GetInt("item_id"), Value = row.GetInt("value") }
    );

    /// <summary>The player has no name of his own yet; he chooses it after his first lessons.</summary>
    public void Create(Player player, string name)
    {
        PlayerInfo info = player.Info;
        info.Id = player.Id;
        info.Name = name;
        info.Nation = "CN";
        info.CreatedAt = world.Clock.UnixNow;
        info.PrecisionPartsBoxLevel = 1;
        world.Get<FuelTank>().Fill(player);

        // Splits the table into ships, under true, and everything else, under false.
        ILookup<bool, PlayerItem> gifts = _items.ToLookup(item => world.Tables.Catalogue.Items[item.Id].IsShip);
        foreach (PlayerItem gift in gifts[true])
            world.Harbour.Hand(player, world.Tables.Catalogue.ShipsById[gift.Id]);
        // The table has to name at least one ship, or this index throws.
        PlayerShip first = player.Ships[0];
        (info.PlayerShipId, info.PiShipId) = (first.Id, first.PiShipId);
        // The tank is full already, so fuel from the table would all end up as bonus; it is left
        // out.
        world.Grants.Give(player, gifts[false].Where(item => item.Id != world.Tables.ItemId("fuel")), ItemChangedReason.ReasonCreatePlayer);
        player.Items.Set("equiped_ship_id", first.Id);
        foreach (PlayerShip ship in player.Ships)
            FillStations(player, ship);
        world.Post.Send(
            player,
            "mail_welcome",
            "mail_welcome_text",
            [new PlayerItem { Id = world.Tables.ItemId("supply_pack"), Value = 1 }]
        );
    }

    /// <summary>Those whom the player has take the stations that suit them, recruits the others.</summary>
    private void FillStations(Player player, PlayerShip ship)
    {
        ShipProto type = world.Tables.Catalogue.ShipsById[ship.PiShipId];
        foreach (int position in world.Crew.FreeStations(ship))
        {
            SailorStationId station = type.SailorStaions[position];
            // Takes the first sailor who is on no ship, is of the ship's nation, is no experience
            // sailor and can serve at this station. If nobody fits, one is called up, so no
            // station stays empty.
            PlayerSailor sailor =
                player
                    .Get<PlayerSailors>()
                    .Sailors.Find(held =>
                        held.EquippedShipId == 0
                        && held.Nation == type.NationId
                        && held.Type != NewbieSailorType.ExperienceSailor
                        && world.Crew.CanServe(held.SailorTitleId, station)
                    )
                ?? world.Crew.CallUp(player, type.NationId, station);
            world.Crew.Assign(player, sailor, ship, position);
        }
    }
}
