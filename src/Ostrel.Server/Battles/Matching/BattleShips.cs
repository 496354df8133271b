/*
 * Builds the ship data with which players and robots enter a battle. Of takes a player's ship with
 * her crew, while OfRobot makes up a ship from her type with initial components and free supplies.
 * Both end in Calculate, which works out the properties and, for a robot with a handicap, scales
 * some of them.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Server.World;
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Server.Battles;

/// <summary>Works out ships as they enter a battle. The crew's skills are left to the battle's rules.</summary>
public sealed class BattleShips(GameWorld world)
{
    /// <summary>From these grades on a robot carries one more of its ship's free supplies.</summary>
    private static readonly long[] s_supplyGrades = [3, 5, 7, 9];

    /// <summary>
    /// The properties that a handicap's damage factor applies to.
    /// </summary>
    private static readonly long[] s_damages =
    [
        GunDamage,
        ApGunDamage,
        HeGunDamage,
        ViceGunDamage,
        TorpedoDamage,
        DepthChargeDamage,
        MineDamage,
        TplaneDamage,
        BDamage,
    ];

    private readonly ShipCalculator _calculator = new(world.Tables.Catalogue, world.Tables.Sailors, world.Clock.Time, _ => null);

    public BattlePlayerShip Of(Player owner, PlayerShip ship) => Calculate(world.Crew.WithCrew(owner, ship), null);

    public BattlePlayerShip OfRobot(long playerId, ShipProto type, Handicap? handicap)
    {
        var ship = new PlayerShip
        {
            PlayerId = playerId,
            PiShipId = type.ShipProtoId,
            Status = ShipStatus.Normal,
            Components = type.GetInitialComponents(),
        };
        // One supply for each grade reached: a ship of 6 stars has passed 3 and 5 and takes the
        // first two, and one below 3 takes none.
        ship.ConsumeSlots.AddRange(
            world
                .Harbour.InitialSupplies(type.ShipProtoId)
                .Take(s_supplyGrades.Count(grade => grade <= type.Stars))
                .Select((item, index) => new PlayerShipConsumeSlot { Index = index, ConsumeItemId = item })
        );
        return Calculate(ship, handicap);
    }

    private BattlePlayerShip Calculate(PlayerShip ship, Handicap? handicap)
    {
        // The crew is left out of the figures although the ship may carry one; otherwise its
        // skills would count twice once the battle applies them.
        ShipProperties properties = _calculator.Calculate(ship, withCrew: false).ToMessage();
        foreach (Orvanta.Common.proto.ShipProperty property in properties.Items)
        {
            // Without a handicap everything keeps its value. With a durability factor of 0.8,
            // 50,000 becomes 40,000, in the initial value as well, so the two stay in proportion.
            double share =
                handicap is null ? 1
                : property.Id == ShipPropertyId.Durability ? handicap.Durability
                : s_damages.Contains(property.Id) ? handicap.Damage
                : 1;
            (property.Value, property.InitialValue) = (property.Value * share, property.InitialValue * share);
        }
        // Durability is read after the scaling, so the ship starts with the reduced figure. The
        // property must exist, or this throws.
        return new BattlePlayerShip
        {
            PlayerShip = ship,
            ShipProperties = properties,
            Durability = (long)properties.Items.Find(property => property.Id == ShipPropertyId.Durability)!.Value,
        };
    }
}
