/*
 * Keeps the list of a player's sailors and their places aboard. CallUp picks a prototype at random
 * and hands it to Enlist, which adds to a pile of books or has Make build a new sailor. A station
 * is written down twice, as a slot of the ship and as EquippedShipId and EquippedPos of the
 * sailor, so Assign and Relieve must change both sides together. Enlist, Assign and Relieve report
 * each altered sailor through Changed, which gathers them into one message for the client.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Ships;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerSailors), "PlayerSailors")]

namespace Ostrel.Server.Crew;

/// <summary>Takes sailors on and gives them their stations.</summary>
public sealed class CrewOffice(GameWorld world)
{
    private SailorCareers Careers => world.Tables.Careers;

    public SailorInfoPrototype? Find(long prototypeId) => Careers.Records.GetValueOrDefault((int)prototypeId);

    /// <summary>A sailor joins the player, without a station. Experience books of a kind make one pile.</summary>
    /// <param name="nation">Of sailors who can be of any.</param>
    public PlayerSailor Enlist(Player player, SailorInfoPrototype prototype, long nation, int count = 1)
    {
        List<PlayerSailor> sailors = player.Get<PlayerSailors>().Sailors;
        bool isBook = prototype.Type == NewbieSailorType.ExperienceSailor;
        // Only books look for an existing pile, by their template. Anyone else always becomes a
        // new record.
        PlayerSailor? sailor = isBook ? sailors.Find(held => held.SailorTemplateId == prototype.SailorTemplateId) : null;
        if (sailor is null)
            sailors.Add(sailor = Make(player, prototype, nation));
        // The count matters for books only; of other sailors one joins, whatever number is given.
        if (isBook)
            sailor.Count += count;
        Changed(player, sailor);
        return sailor;
    }

    /// <summary>A sailor such as the recruiting office finds: somebody for a station, more often ordinary than good.</summary>
    public PlayerSailor CallUp(Player player, long nation, SailorStationId station)
    {
        // Only prototypes without a nation of their own qualify, since the sailor takes the one
        // passed in. InvalidStation stands for any station and lets all jobs through.
        SailorInfoPrototype[] suitable =
        [
            .. Careers.Records.Values.Where(sailor =>
                sailor.Type == NewbieSailorType.NormalSailor
                && sailor.NationId is 0
                && (station == SailorStationId.InvalidStation || CanServe(sailor.PrefessinId, station))
            ),
        ];
        // Each step of quality is four times as rare: quality 1 weighs 0.25, quality 2 weighs
        // 0.0625.
        return Enlist(player, world.Random.Pick(suitable, sailor => Math.Pow(0.25, sailor.Quality)), nation);
    }

    /// <summary>Gives a sailor a station. Who sat there goes ashore.</summary>
    /// <exception cref="Refusal">Among others: one of the two is at sea.</exception>
    public void Assign(Player player, PlayerSailor sailor, PlayerShip ship, int position)
    {
        IReadOnlyList<SailorStationId> stations = world.Tables.Catalogue.ShipsById[ship.PiShipId].SailorStaions;
        if (position < 0 || position >= stations.Count || !CanServe(sailor.SailorTitleId, stations[position]))
            throw new Refusal(Constants.SailorInvalidPos);
        if (sailor.Type == NewbieSailorType.ExperienceSailor)
            throw new Refusal(Constants.SailorTypeExperience);
        if (sailor.Nation != world.Tables.Catalogue.ShipsById[ship.PiShipId].NationId)
            throw new Refusal(Constants.SailorNationMismatch);
        // The place is cleared first, since a position may have only one slot. CheckIdle stands
        // before Relieve, so a ship that may not be touched keeps its crew.
        if (ship.SailorSlots.Find(slot => slot.Index == position) is { } taken)
        {
            world.Get<Shipyard>().CheckIdle(ship);
            Relieve(player, ship, taken);
        }
        // The sailor also gives up the former station, be it on another ship or on this one;
        // otherwise two slots would name the same person. A sailor who already held this very
        // place was relieved just above, has no ship now, and skips this.
        if (
            sailor.EquippedShipId != 0
            && player.FindShip(sailor.EquippedShipId) is { } former
            && former.SailorSlots.Find(slot => slot.PlayerSailorId == sailor.PlayerSailorId) is { } left
        )
        {
            world.Get<Shipyard>().CheckIdle(former);
            Relieve(player, former, left);
        }
        ship.SailorSlots.Add(
            new PlayerShipSailorSlot
            {
                Index = position,
                StationId = stations[position],
                PlayerSailorId = sailor.PlayerSailorId,
            }
        );
        (sailor.EquippedShipId, sailor.EquippedPos) = (ship.Id, position);
        Changed(player, sailor);
    }

    /// <summary>
    /// Clears both sides of the link. The slot goes even if no sailor with its id is found. The
    /// position becomes -1, because 0 is a real station.
    /// </summary>
    public void Relieve(Player player, PlayerShip ship, PlayerShipSailorSlot slot)
    {
        ship.SailorSlots.Remove(slot);
        if (player.Get<PlayerSailors>().Sailors.Find(held => held.PlayerSailorId == slot.PlayerSailorId) is not { } sailor)
            return;
        (sailor.EquippedShipId, sailor.EquippedPos) = (0, -1);
        Changed(player, sailor);
    }

    /// <summary>The stations of a ship that nobody has.</summary>
    public IEnumerable<int> FreeStations(PlayerShip ship) =>
        Enumerable
            .Range(0, world.Tables.Catalogue.ShipsById[ship.PiShipId].SailorStaions.Count)
            .Where(position => !ship.SailorSlots.Exists(slot => slot.Index == position))
            .ToList();

    /// <summary>The ship as others need it: with its crew's records in their stations.</summary>
    public PlayerShip WithCrew(Player owner, PlayerShip ship)
    {
        // Encoding and decoding makes a separate copy, so the crew's records are filled in there
        // and the owner's own ship stays without them. A slot whose sailor is not found gets null.
        PlayerShip whole = WireMessage.Decode<PlayerShip>(ship.ToBytes());
        foreach (PlayerShipSailorSlot slot in whole.SailorSlots)
            slot.SailorInfo = owner.Get<PlayerSailors>().Sailors.Find(sailor => sailor.PlayerSailorId == slot.PlayerSailorId);
        return whole;
    }

    public bool CanServe(int title, SailorStationId station) => Careers.CanServe(title, station);

    /// <summary>
    /// A sailor is listed once even if changed several times, as when Assign first relieves and
    /// then places the same one.
    /// </summary>
    public void Changed(Player player, PlayerSailor sailor) =>
        player.Collect(
            Commands.Sailor.SailorChanged,
            change =>
            {
                if (!change.Sailors.Contains(sailor))
                    change.Sailors.Add(sailor);
            }
        );

    private PlayerSailor Make(Player player, SailorInfoPrototype prototype, long nation)
    {
        PlayerSailor sailor = prototype.ToSailor(nation);
        sailor.PlayerSailorId = player.NewId();
        sailor.CreatedAt = world.Clock.UnixNow;
        sailor.Attributes = Rental.Begin(prototype.Attributes, world.Clock.Time);
        // Needs the experience that came with the prototype, and the formation in turn needs this
        // level. Without a row for the level the formation is 0.
        sailor.Level = world.Tables.Sailors.GetSailorLevel(sailor.Experience);
        sailor.Formation = Careers.LevelRow(sailor.Level)?.MaxFormationNumber ?? 0;
        // Enlist adds the sailor to the list only after this method returns, so the list passed
        // here holds just the others.
        if (sailor.Type == NewbieSailorType.NormalSailor)
            world.Get<Identities>().Give(sailor, player.Get<PlayerSailors>().Sailors);
        return sailor;
    }
}
