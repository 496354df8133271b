using System.Globalization;
using System.Numerics;
using Ostrel.Rules.Ships;

namespace Ostrel.Content.Tables.Ships;

/// <summary>A row of ships.tsv with its class and grade.</summary>
public sealed class Ship
{
    private static readonly string[] _needed = ["length", "beam", "draft", "displacement", "speed"];
    private readonly Dictionary<string, double> _traits = [];

    private Ship(Fields row, ShipClass shipClass, ShipGrade grade)
    {
        (At, Class, Grade) = (row.At, shipClass, grade);
        (Id, Key, Nation, Price) = (row.Int("id"), row.Text("keyname"), row.Text("nation"), row.Text("price"));
        After = row.Text("after").Split(", ", StringSplitOptions.RemoveEmptyEntries);
        (Length, Beam, Draft, Displacement) = (row.Real("length"), row.Real("beam"), row.Real("draft"), row.Real("displacement"));
        (Year, Speed, DiveSpeed, Belt, Calibre) = (
            row.Int("year"),
            row.Real("speed"),
            row.Real("dive_speed"),
            row.Real("belt"),
            row.Real("calibre")
        );
        Turrets = Mount.ParseAll(row.Text("turrets")) ?? [];
        Tubes = Mount.ParseAll(row.Text("tubes")) ?? [];
        (SecondaryMounts, SecondaryBarrels, SecondaryCalibre) = ParseSecondary(row.Text("secondary"));
        foreach (var trait in row.Text("traits").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var (name, percent) = Percent.Parse(row.At, trait);
            _traits[name] = percent;
        }
    }

    public Source At { get; }

    public int Id { get; }

    public string Key { get; }

    public string Nation { get; }

    public ShipClass Class { get; }

    public ShipGrade Grade { get; }

    /// <summary>The ships from which this one is researched; none for a first ship.</summary>
    public string[] After { get; }

    /// <summary>"currency*amount" of a ship that is bought without research, else empty.</summary>
    public string Price { get; }

    public int Year { get; }

    public double Length { get; }

    public double Beam { get; }

    public double Draft { get; }

    public double Displacement { get; }

    public double Speed { get; }

    public double DiveSpeed { get; }

    public double Belt { get; }

    public double Calibre { get; }

    public Mount[] Turrets { get; }

    public int SecondaryMounts { get; }

    public int SecondaryBarrels { get; }

    public double SecondaryCalibre { get; }

    public Mount[] Tubes { get; }

    public bool IsPremium => Price.Length > 0;

    public bool IsSubmarine => Class.Name == "submarine";

    public IReadOnlyDictionary<string, double> Traits => _traits;

    public Vector3 Hull => HullBox.Size(Length, Beam, Draft);

    /// <summary>The factor of a trait: "guns+5" gives 1.05.</summary>
    public double Trait(string name) => 1 + _traits.GetValueOrDefault(name);

    /// <summary>Reads all ships; what cannot be read is reported and left out.</summary>
    public static List<Ship> ReadAll(Table table, Dictionary<string, ShipClass> classes, Dictionary<int, ShipGrade> grades, Report report)
    {
        var ships = new List<Ship>();
        foreach (var row in table.Rows)
        {
            var fields = new Fields(table, row, report);
            if (!classes.TryGetValue(fields.Text("class"), out var shipClass))
                report.Error(row.At, $"there is no ship class \"{fields.Text("class")}\"");
            else if (!grades.TryGetValue(fields.Int("grade"), out var grade))
                report.Error(row.At, $"there is no grade {fields.Text("grade")}");
            else if (Mistake(fields) is { } mistake)
                report.Error(row.At, mistake);
            else
                ships.Add(new Ship(fields, shipClass, grade));
        }

        return ships;
    }

    private static string? Mistake(Fields row)
    {
        if (Mount.ParseAll(row.Text("turrets")) is null)
            return "turrets: write them as \"A3 B3 Y3\"";
        if (Mount.ParseAll(row.Text("tubes")) is null)
            return "tubes: write them as \"C4 C4\"";
        if (row.Text("secondary").Length > 0 && ParseSecondary(row.Text("secondary")).Mounts == 0)
            return "secondary: write it as \"10x2 127\"";
        foreach (var column in _needed)
        {
            if (row.Real(column) <= 0)
                return $"{column} must be above 0";
        }

        if (row.Text("turrets").Length > 0 && row.Real("calibre") <= 0)
            return "turrets need a calibre";
        return row.Text("class") == "submarine" && row.Real("dive_speed") <= 0 ? "a submarine needs a dive_speed" : null;
    }

    private static (int Mounts, int Barrels, double Calibre) ParseSecondary(string text)
    {
        var parts = text.Split('x', ' ');
        return
            parts.Length == 3
            && int.TryParse(parts[0], out var mounts)
            && int.TryParse(parts[1], out var barrels)
            && double.TryParse(parts[2], CultureInfo.InvariantCulture, out var calibre)
            ? (mounts, barrels, calibre)
            : (0, 0, 0);
    }
}
