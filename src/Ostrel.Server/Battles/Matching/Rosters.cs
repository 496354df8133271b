/*
 * Turns a lineup of waiting people into a full match: a map, two sides of ships, and a seat and
 * start point for each. Draw first makes a Place for every person, then Mirror and Fill extend the
 * same two lists, and only then does each Place become a BattlePlayer. Mirror must run before
 * Fill, because Fill measures side 0 alone and adds to both. Drawing is more than a calculation:
 * it restocks the ships of the people through their transaction's players.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Players;
using Ostrel.Server.Captains;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>Everybody who takes part in a match, and where.</summary>
public sealed record Roster(MatchMode Mode, MatchField Field, IReadOnlyList<Roster.Entry> Entries)
{
    public sealed record Entry(BattlePlayer Player, ShipProto Type, SpawnLocation Start);
}

/// <summary>Completes a lineup: picks the map, and adds robots until both sides have the same classes.</summary>
public sealed class Rosters(
    GameWorld world,
    MatchTables tables,
    BattleShips ships,
    Supplies supplies,
    SeasonOffice seasons,
    Companions companions
)
{
    /// <summary>
    /// HighestGrade bounds only the pairs that Fill adds: people of grade 10 get robots of 9 and
    /// 10, not 11. Robots from Mirror keep the grade of the person they answer.
    /// </summary>
    private const int HighestGrade = 10,
        HighestBeginnerGrade = 2;

    /// <summary>From the front row to the back.</summary>
    private static readonly string[] s_formation = ["destroyer", "submarine", "cruiser", "battleship", "carrier"];

    private readonly (long Id, string Name)[] _robots =
    [
        .. world.Tables.Read("SelectBattleRobots", row => (row.GetInt("id"), row.GetString("i18n_name")!)),
    ];

    /// <summary>
    /// Built once from the catalogue. A class and grade without any ship gives an empty group, not
    /// an exception, and AnyType relies on that.
    /// </summary>
    private readonly ILookup<(string Class, long Grade), ShipProto> _types = world
        .Tables.Catalogue.ShipsById.Values.Where(type => type is { IsEnabled: true, CanShow: true, SeasonPassExclusive: false })
        .OrderBy(type => type.ShipProtoId)
        .ToLookup(type => (type.ShipType, type.Stars));

    public Roster Draw(Transaction transaction, Lineup lineup)
    {
        // The lineup's BattleId is the highest among its entries, so one entry that insists on a
        // map decides for those that sent 0.
        MatchField field = lineup.Mode.Fields.FirstOrDefault(known => known.BattleId == lineup.BattleId) ?? AnyField(transaction, lineup);
        BeginnerBattle? beginner = BeginnerBattleOf(transaction, lineup);
        List<Place>[] sides = [People(transaction, lineup, 0), People(transaction, lineup, 1)];
        Mirror(sides, lineup.Mode.Most);
        Fill(sides, lineup, beginner);

        (long Id, string Name)[] robots = [.. _robots];
        // Shuffle works in place, hence the copy. The entry at position n takes robots[n], so no
        // robot appears twice, but the table needs enough rows to reach the last robot's position.
        world.Random.Shuffle(robots);
        ILookup<long, SpawnLocation> starts = tables.Starts(field, lineup.HighestGrade);
        List<Roster.Entry> entries = [];
        foreach ((int side, List<Place> places) in sides.Index())
        {
            // A beginner battle has people on one side only, so the side without entries is the
            // enemy. Both handicaps are null in other matches.
            Handicap? handicap = lineup.Side(side).Count == 0 ? beginner?.Enemies : beginner?.Allies;
            // The sort is stable, so people stand before the robots of their class. The index
            // serves as seat and as start point, and ElementAt throws if a side has fewer start
            // points than ships.
            foreach ((int index, Place place) in places.OrderBy(place => Array.IndexOf(s_formation, place.Type.ShipType)).Index())
            {
                // Negative and unique within the match: position 0 gives -1, position 3 gives -4.
                // People use up positions too, so the robots' ids may have gaps.
                long robotId = -1 - entries.Count;
                BattlePlayer player =
                    place.Person ?? place.Companion?.Invoke(robotId) ?? Robot(robotId, robots[entries.Count], place.Type, handicap);
                player.Seat = new ChannelSeat { Alliance = side + 1, Index = index };
                entries.Add(new Roster.Entry(player, place.Type, starts[side + 1].ElementAt(index)));
            }
        }
        return new Roster(lineup.Mode, field, entries);
    }

    /// <summary>Another map than that of the last match of whoever has waited longest.</summary>
    private MatchField AnyField(Transaction transaction, Lineup lineup)
    {
        long last = transaction[lineup.First.Members[0].PlayerId].Get<BattleReports>().Reports is [.., var report]
            ? WireMessage.Decode<BattleSummarize>(report.Result).BattleId
            : 0;
        // Searches all modes, since the last match may have been in another one, and compares maps
        // because one map can have several battle ids. With no report or no known field, map is
        // null and excludes nothing.
        string? map = tables.Modes.Values.SelectMany(mode => mode.Fields).FirstOrDefault(field => field.BattleId == last)?.Map;
        // Where the mode has only the map just played, it is played again.
        return Any(lineup.Mode.Fields.Where(field => field.Map != map).ToList() is [_, ..] others ? others : lineup.Mode.Fields);
    }

    private T Any<T>(IReadOnlyList<T> choices) => choices[world.Random.Next(choices.Count)];

    /// <summary>Only for new players who have nobody but robots against them.</summary>
    private BeginnerBattle? BeginnerBattleOf(Transaction transaction, Lineup lineup)
    {
        if (lineup.Side(0).Count > 0 && lineup.Side(1).Count > 0 || lineup.HighestGrade > HighestBeginnerGrade)
            return null;
        // The most experienced person counts: with 0 and 4 battles fought, the battle at index 4
        // is taken, or none if the table is shorter.
        long fought = lineup
            .People.Select(person => transaction[person.PlayerId].Items)
            .Max(items => items["regular_battle"] + items["ladder_battle"]);
        return fought < tables.Beginners.Count ? tables.Beginners[(int)fought] : null;
    }

    /// <summary>
    /// Team numbers are odd on side 0 (1, 3, 5) and even on side 1 (2, 4, 6), so no two teams share
    /// one. 0 marks somebody who came alone.
    /// </summary>
    private List<Place> People(Transaction transaction, Lineup lineup, int side) =>
        [
            .. lineup
                .Side(side)
                .SelectMany(
                    (entry, index) =>
                        entry.Members.Select(member =>
                            PlaceOf(transaction[member.PlayerId], member, team: entry.Members.Count > 1 ? 2 * index + side + 1 : 0)
                        )
                ),
        ];

    /// <summary>Gives every person without an opposite number a robot of the same class and grade, as far as there are places.</summary>
    private void Mirror(List<Place>[] sides, int most)
    {
        foreach (string shipClass in s_formation)
        {
            Place[][] ofClass = [.. sides.Select(side => side.Where(place => place.Type.ShipType == shipClass).ToArray())];
            int fewer = ofClass[0].Length < ofClass[1].Length ? 0 : 1;
            // Matching is by number, not grade: against one destroyer, destroyers of grades 3 and
            // 5 leave the second unmatched, and a robot of grade 5 is added. Where no listed ship
            // fits, the robot gets the person's own type.
            foreach (Place unmatched in ofClass[1 - fewer].Skip(ofClass[fewer].Length).Take(most - sides[fewer].Count))
                sides[fewer].Add(new Place(AnyType(shipClass, unmatched.Type.Stars) ?? unmatched.Type));
        }
    }

    /// <summary>Adds pairs of robots, one to each side. Most have the people's grade, and none is more than one grade away, unless the people's ships are farther apart.</summary>
    private void Fill(List<Place>[] sides, Lineup lineup, BeginnerBattle? beginner)
    {
        MatchMode mode = lineup.Mode;
        // People of grade 5 give 4 to 6, and grades 5 and 6 give 5 to 6. Grades 3 and 7 would give
        // 6 to 4, so the range becomes 3 to 7.
        long lowest = Math.Max(mode.LowestGrade, lineup.HighestGrade - 1),
            highest = beginner is null ? Math.Min(HighestGrade, lineup.LowestGrade + 1) : lineup.LowestGrade;
        if (lowest > highest)
            (lowest, highest) = (lineup.LowestGrade, lineup.HighestGrade);
        while (sides[0].Count < (beginner?.Ships ?? mode.SideSize(lineup.HighestGrade)))
        {
            // Drawn up anew for each pair, because the last one may have filled its class. If
            // nothing is left, the sides stay smaller than planned.
            List<(string Class, long Grade)> kinds =
            [
                .. _types
                    .Select(group => group.Key)
                    .Where(kind => kind.Grade >= lowest && kind.Grade <= highest && Room(kind.Class) > 0)
                    .Where(kind => beginner is null || kind.Class is not ("submarine" or "carrier")),
            ];
            if (kinds.Count == 0)
                return;
            (string shipClass, long grade) = world.Random.Pick(
                kinds,
                kind => Room(kind.Class) * (kind.Grade == lineup.First.Grade ? 3 : 1)
            );
            // Each side draws its own ship, so the two may differ in type, though not in class or
            // grade.
            foreach (List<Place> side in sides)
                side.Add(new Place(AnyType(shipClass, grade)!));
        }

        // Can be negative where opponents chose their ships freely. It also feeds the weight for
        // Pick: 2 free places count 2, or 6 at the grade of the first entry.
        int Room(string shipClass) => mode.ClassLimits[shipClass] - sides[0].Count(place => place.Type.ShipType == shipClass);
    }

    private ShipProto? AnyType(string shipClass, long grade) => _types[(shipClass, grade)].ToList() is [_, ..] types ? Any(types) : null;

    /// <summary>
    /// A computer captain is made later, in Draw, because his id depends on his final position.
    /// </summary>
    private Place PlaceOf(Player player, Entrant member, int team) =>
        CaptainIds.IsComputer(player.Id)
            ? new Place(member.Type, Companion: id => companions.Robot(player, id, member.Type, team))
            : new Place(member.Type, Person(player, member.ShipId, team));

    private BattlePlayer Person(Player player, long shipId, int team)
    {
        PlayerShip ship = player.OwnShip(shipId);
        supplies.Restock(player, ship);
        return new BattlePlayer
        {
            Id = player.Id,
            Name = player.Info.Name,
            Nation = player.Info.Nation,
            Experience = player.Items["experience"],
            VipExperience = player.Info.VipExperience,
            Merit = seasons.Standing(player).Merit,
            TeamNumber = team,
            BattlePlayerShip = ships.Of(player, ship),
        };
    }

    private BattlePlayer Robot(long id, (long Id, string Name) robot, ShipProto type, Handicap? handicap) =>
        new()
        {
            Id = id,
            Name = robot.Name,
            BattleRobotId = robot.Id,
            BattlePlayerShip = ships.OfRobot(id, type, handicap),
        };

    /// <param name="Person">Null for a robot.</param>
    /// <param name="Companion">Makes a captain of the computer whom somebody brings along, with the id of a robot.</param>
    private sealed record Place(ShipProto Type, BattlePlayer? Person = null, Func<long, BattlePlayer>? Companion = null);
}
