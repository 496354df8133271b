using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Bench;

/// <summary>
/// The login of somebody who has played for long: 300 kinds of items, 60 ships with full crews and accessories, 200 sailors.
/// </summary>
internal static class RichPlayer
{
    private const int Items = 300;
    private const int Ships = 60;
    private const int Sailors = 200;
    private const int AccessoriesOnAShip = 4;

    public static PlayerAuthResponse Login()
    {
        ItemCatalogue catalogue = GameTables.Catalogue;
        var items = new PlayerItems();
        items.Items.AddRange(
            catalogue
                .Items.Values.Where(item => !item.IsComponent)
                .Take(Items)
                .Select(item => new PlayerItem
                {
                    Id = item.Id,
                    Value = 5,
                    Attributes = "{}",
                })
        );
        var ships = new PlayerShips();
        ships.Ships.AddRange(catalogue.Ships.Take(Ships).Select((type, i) => NewShip(i + 1, type)));
        var sailors = new PlayerSailors();
        sailors.Sailors.AddRange(Enumerable.Range(1, Sailors).Select(NewSailor));
        return new PlayerAuthResponse
        {
            Success = true,
            PlayerInfo = new PlayerInfo
            {
                Id = 1,
                Name = "Nemo",
                Nation = "FR",
            }.ToBytes(),
            PlayerItems = items.ToBytes(),
            PlayerShips = ships.ToBytes(),
            PlayerSailors = sailors.ToBytes(),
        };
    }

    private static PlayerShip NewShip(int id, ShipProto type)
    {
        var ship = new PlayerShip
        {
            Id = id,
            PiShipId = type.ShipProtoId,
            Status = ShipStatus.Normal,
            Components = type.GetInitialComponents(),
            DecorationItemId = GameTables.Catalogue.Patterns.Keys.First(),
            Attributes = "{}",
        };
        IEnumerable<Accessory> accessories = GameTables.Catalogue.Items.Values.OfType<Accessory>().Take(AccessoriesOnAShip);
        ship.Accessories.AddRange(
            accessories.Select(
                (accessory, position) =>
                    new PlayerShipAccessory
                    {
                        Index = position,
                        Accessory = new PlayerAccessory
                        {
                            Id = (id * AccessoriesOnAShip) + position,
                            PiAccessoryId = accessory.Id,
                            Attributes = "{}",
                            Values =
                            {
                                new PropertyValue { PropertyId = 2, Value = 0.01 },
                                new PropertyValue
                                {
                                    PropertyId = 48,
                                    ValueType = 1,
                                    Value = 0.1,
                                },
                            },
                        },
                    }
            )
        );
        ship.SailorSlots.AddRange(
            type.SailorStaions.Select(
                (station, position) =>
                    new PlayerShipSailorSlot
                    {
                        Index = position,
                        StationId = station,
                        PlayerSailorId = 1 + ((id + position) % Sailors),
                    }
            )
        );
        return ship;
    }

    private static PlayerSailor NewSailor(int id)
    {
        Orvanta.Common.Battle.SailorSkillManager rules = GameTables.Rules.Sailors;
        var sailor = new PlayerSailor
        {
            PlayerSailorId = id,
            SailorTitleId = rules.Templates.Keys.ElementAt(id % rules.Templates.Count),
            Experience = 50_000,
            Type = NewbieSailorType.NormalSailor,
            Attributes = "{}",
        };
        sailor.BornSkills.AddRange(rules.Skills.Keys.Skip(id % 10).Take(2).Select(skill => (long)skill));
        return sailor;
    }
}
