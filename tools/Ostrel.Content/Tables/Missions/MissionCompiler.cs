/*
 * Turns the lines of one mission file into the extra cells of a battle's row. Compile passes each
 * line to Read, which sends it by its first word to the cast, the script, the stars or the start
 * position. A mistake in a line is reported and the next line is still read, so one run shows them
 * all. Stars, start and script build up in the fields, so an instance compiles one battle only.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Ostrel.Client.Campaigns;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Content.Tables.Missions;

/// <summary>Reads a mission file for one battle.</summary>
/// <param name="field">The key of its map.</param>
public sealed class MissionCompiler(string root, string field, MissionCast cast, Report report)
{
    /// <summary>Between the ships of the player's side at the start.</summary>
    private const int Spacing = 16;

    private readonly JsonArray _stars = [];
    private readonly MissionScript _script = new(root, field, cast);
    /// <summary>
    /// Stays null until a "start" line is read, which is how Compile notices that there is none. A
    /// later start line replaces an earlier one.
    /// </summary>
    private Vector3? _start;
    private int _heading;

    /// <returns>The cells that the battle's row gains.</returns>
    public IEnumerable<string> Compile(List<MissionLine> lines)
    {
        bool isSound = true;
        foreach (MissionLine line in lines)
        {
            // CheckAllRead has to come after Read, because it refuses the words and settings that
            // Read has not asked for.
            try
            {
                Read(line);
                line.CheckAllRead();
            }
            catch (FormatException e)
            {
                report.Error(line.At, e.Message);
                isSound = false;
            }
        }
        // A line that failed may have left out a ship or a step, and the check would then complain
        // about sound lines that rely on it.
        if (isSound)
            _script.Check(report);
        // Taking the first line for the position is possible because MissionBuilder passes only
        // lists that are not empty.
        if (_start is null || _stars.Count is 0 or > StarBits.MostStars)
            report.Error(lines[0].At, $"a level needs a start and 1 to {StarBits.MostStars} stars");

        // The table has the centre of the formation, not the flagship's place.
        Vector3 center = _start.GetValueOrDefault() + new Vector3(Spacing, 0, Spacing);
        JsonArray actions = _script.Records();
        // The order is that of the columns in MissionBuilder.Added. With the map's centre at zero,
        // a start at 100,50 gives the centre 116 and 66.
        object[] cells =
        [
            _stars.ToJsonString(),
            actions.Count > 0,
            actions.ToJsonString(),
            (int)center.X,
            0,
            (int)center.Z,
            Spacing,
            _heading,
        ];
        return cells.Select(cell => FormattableString.Invariant($"{cell}"));
    }

    /// <summary>
    /// The names are compared first because Enum.Parse would also accept a number such as "3". Case
    /// matters.
    /// </summary>
    private static T Member<T>(string word)
        where T : struct, Enum =>
        Enum.GetNames<T>().Contains(word)
            ? Enum.Parse<T>(word)
            : throw new FormatException($"\"{word}\" is none of {string.Join(", ", Enum.GetNames<T>())}");

    private void Read(MissionLine line)
    {
        switch (line.Kind)
        {
            case "start":
                (_start, _heading) = (line.Point(line["at"]), (int)line.Number("heading", 0));
                break;
            // The three kinds are handled alike here; the cast stores the kind as the role and
            // raises all but allies in a hard battle.
            case "enemy" or "boss" or "ally":
                cast.AddShip(line);
                break;
            case "line":
                cast.AddLine(line.At, Member<StoryDialogType>(line[1]), (int)line.Number("wave", 0), line[2], line[3]);
                break;
            case "star":
                AddStar(line);
                break;
            case "on":
                _script.Add(line);
                break;
            default:
                throw new FormatException($"no line starts with \"{line.Kind}\"");
        }
    }

    /// <summary>
    /// The condition type decides which arguments the line needs. They start at word 2, after
    /// "star" and the type, and those that are absent from the type become empty strings.
    /// </summary>
    private void AddStar(MissionLine line)
    {
        ConditionData.ConditionType type = Member<ConditionData.ConditionType>(line[1]);
        string[] args = [.. StarConditions.GetArgNamesByType(type).Select(Argument)];
        var star = new ConditionData(type, args.ElementAtOrDefault(0) ?? "", args.ElementAtOrDefault(1) ?? "");
        // The result is dropped. Making the condition here means that a FormatException it throws
        // is reported at this line.
        _ = StarConditions.Create(star);
        _stars.Add(star.ToJson());

        // A ship is written by name and stored by id, so its line must stand above the star.
        string Argument(string name, int index)
        {
            string word = line.Word(index + 2) ?? throw new FormatException($"{type} needs the {name}");
            return name == StarConditions.ShipArg ? $"{cast[word].Id}" : word;
        }
    }
}
