/*
 * Turns the state of seats into the protobuf messages a client needs to draw a match: the list of
 * ships, one ship's full condition, readiness, ships afloat and consumables. Apart from Register,
 * which writes ids and planes into the seat, the methods only read. Register has to run first,
 * because List copies the ObjectId and lists the planes that it creates. Describe and Consumables
 * take one seat each, and the others take whichever seats the caller passes and keep their order.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Server.Battles;

/// <summary>The messages that describe a match's ships to a client.</summary>
internal static class Scene
{
    /// <summary>Gives a ship and the squadrons on her deck their network ids.</summary>
    public static void Register(Seat seat, NetworkObjects objects)
    {
        // The ship and each of her planes are added under the same seat, so any of these ids leads
        // back to it.
        seat.ObjectId = objects.Add(seat);
        // A second call for the same seat would add another set of planes with new ids.
        AddSquadrons(PlaneType.Bomber, ShipPropertyId.AirplaneArrayBomber);
        AddSquadrons(PlaneType.Torpedo, ShipPropertyId.AirplaneArrayTorpedo);

        void AddSquadrons(PlaneType type, long onDeck)
        {
            // The property is a double and the cast cuts off its fraction, so 2.9 gives two
            // squadrons, and zero or less gives none.
            for (int i = 0; i < (int)seat.Ship.GetProertyValue(onDeck); i++)
                seat.Data.AddPlane(PlaneData.Create(objects.Add(seat), type, seat.Ship)!);
        }
    }

    /// <param name="except">Whose ships are listed without a runner: <see cref="Describe"/> names him later.</param>
    public static ShipObjects List(IEnumerable<Seat> seats, Seat? except = null)
    {
        var list = new ShipObjects();
        foreach (Seat seat in seats)
        {
            // The owner is 0 when the runner equals the exception. With the default of null this
            // also covers a ship that has no runner. With an exception given, each ship must have
            // a runner, or reading his id throws.
            var ship = new ShipObject
            {
                UniqueId = seat.ObjectId,
                OnwerId = seat.Runner == except ? 0 : seat.Runner!.Id,
                PlayerId = seat.Id,
                PiShipId = seat.Type.ShipProtoId,
                Location = seat.Location,
                ReadyProgress = Progress(seat),
            };
            // A plane goes out under the id from Register, so later messages such as the
            // durabilities in Describe can refer to it.
            ship.Planes.AddRange(
                seat.Data.AllPlanes.Values.Select(plane => new PlaneObject { UniqueId = plane.ObdectId, Type = plane.Type })
            );
            list.Ships.Add(ship);
        }
        return list;
    }

    /// <param name="hasPlace">Not where a client runs the ship that can send her exact pose.</param>
    public static BattleSceneInfo Describe(Seat seat, bool hasPlace)
    {
        PlayerShipData ship = seat.Ship;
        // Needs a seat with a runner, since his id is sent as the one in control.
        var info = new ScenePlayerInfo
        {
            PlayerId = seat.Id,
            Location = hasPlace ? seat.Location : null,
            Sunk = ship.IsSunk,
            Durability = ship.Durability,
            Oxygen = ship.Oxygen,
            ShipProperties = new ShipProperties(),
            Sinks = (int)seat.Tally.Totals.Sinks,
            Damage = (int)seat.Tally.Totals.Damage,
            ControlledBy = seat.Runner!.Id,
            ReadyProgress = Progress(seat),
        };
        // Sends the values as they stand now, not those the ship entered with, so a client joining
        // midway sees the present state.
        info.ShipProperties.Items.AddRange(
            ship.CurrentConfigProperties.Select(now => new ShipProperty { Id = now.Key, Value = now.Value })
        );
        // The dictionary holds several entries under a key; they are flattened into one list and
        // the keys are dropped.
        info.HitBuffs.AddRange(ship.HitShipBuffDict.Values.SelectMany(entries => entries));
        info.PlanesInGarage.AddRange(ship.PlanesInGarage.Select(garage => new Option { Id = (long)garage.Key, Value = garage.Value }));
        info.PlanesDurability.AddRange(
            seat.Data.AllPlanes.Values.Select(plane => new Option { Id = plane.ObdectId, Value = plane.TeamDurability })
        );
        return new BattleSceneInfo { ScenePlayers = { info } };
    }

    public static ReadyStatus Readiness(IEnumerable<Seat> seats)
    {
        var status = new ReadyStatus();
        status.ReadyProgress.AddRange(seats.Select(seat => new PlayerReadyProgress { PlayerId = seat.Id, ReadyProgress = Progress(seat) }));
        return status;
    }

    public static AlivePlayerIds Afloat(IEnumerable<Seat> seats)
    {
        var afloat = new AlivePlayerIds();
        afloat.Values.AddRange(seats.Where(seat => !seat.Ship.IsSunk).Select(seat => seat.Id));
        return afloat;
    }

    public static ConsumableItemInfos Consumables(Seat seat)
    {
        var infos = new ConsumableItemInfos();
        // A supply goes by its item id and a talent, below, by the id of its sailor, so two
        // sailors with the same talent stay apart.
        infos.Items.AddRange(seat.Data.ItemData.UsedItems.Values.Select(carried => Describe(carried.Item.ItemId, carried, seat)));
        // The crew must have been initialised, as the constructor of Seat does. Sailors without a
        // talent are left out.
        infos.Talents.AddRange(
            seat.Ship.SailorData!.Sailors.Where(sailor => sailor.TalentInfo is not null)
                .Select(sailor => Describe(sailor.PlayerSailorId, sailor.TalentInfo!, seat))
        );
        return infos;
    }

    /// <summary>
    /// The remaining wait is rounded up, so 0.2 is sent as 1 and the client is not told that
    /// something is ready too early.
    /// </summary>
    private static ConsumableItemInfo Describe(long id, PlayerItemInfo use, Seat seat) =>
        new()
        {
            ItemId = id,
            CdTime = use.Item.CdTime,
            UsageTimes = use.Item.UsageTimes,
            UsedTimes = use.UsedTimes,
            ReadyIn = (long)Math.Ceiling(use.ReadyIn(seat.Ship.Rules.Now)),
        };

    /// <summary>
    /// There is nothing between the two values: robots count as loaded from the start, and a person
    /// jumps from 0 to 100.
    /// </summary>
    private static int Progress(Seat seat) => seat.IsReady || !seat.IsPerson ? 100 : 0;
}
