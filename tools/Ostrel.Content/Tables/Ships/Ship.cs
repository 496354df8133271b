/*
 * Turns rows of ships.tsv into Ship objects that other code reads but cannot set. ReadAll finds
 * the class and grade of a row, lets Mistake check the rest and only then calls the private
 * constructor. The constructor parses the same texts again and reports no bad mounts itself, so a
 * new rule for a column belongs in Mistake.
 */
using System.Globalization;
using System.Numerics;
using Ostrel.Rules.Ships;

namespace Ostrel.Content.Tables.Ships;

/// <summary>A row of ships.tsv with its class and grade.</summary>
public sealed class Ship
{
    /// <summary>
    /// Columns that must be above 0 for every ship. Calibre and dive_speed depend on the kind of
    /// ship and are checked apart in Mistake.
    /// </summary>
    private static readonly string[] s_needed = ["length", "beam", "draft", "displacement", "speed"];
    /// <summary>
    /// Fractions by trait name: "guns+5" is kept as 0.05, and Trait adds the 1.
    /// </summary>
    private readonly Dictionary<string, double> _traits = [];

    private Ship(Fields row, ShipClass shipClass, ShipGrade grade)
    {
        (At, Class, Grade) = (row.At, shipClass, grade);
        Id = row.Int("id");
        Key = row.Text("keyname");
        Nation = row.Text("nation");
        Price = row.Text("price");
        After = row.Text("after").Split(", ", StringSplitOptions.RemoveEmptyEntries);
        Length = row.Real("length");
        Beam = row.Real("beam");
        Draft = row.Real("draft");
        Displacement = row.Real("displacement");
        Year = row.Int("year");
        Speed = row.Real("speed");
        DiveSpeed = row.Real("dive_speed");
        Belt = row.Real("belt");
        Calibre = row.Real("calibre");
        // Mistake has already refused texts that give null; an empty text gives no mounts.
        Turrets = Mount.ParseAll(row.Text("turrets")) ?? [];
        Tubes = Mount.ParseAll(row.Text("tubes")) ?? [];
        (SecondaryMounts, SecondaryBarrels, SecondaryCalibre) = ParseSecondary(row.Text("secondary"));
        foreach (string trait in row.Text("traits").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            (string name, double percent) = Percent.Parse(row.At, trait);
            // A trait that is named twice keeps its last percentage.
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

    /// <summary>
    /// A price in the row is what makes a ship premium; ShipBuilder then charges it instead of the
    /// gold of the grade.
    /// </summary>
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
        foreach (Row row in table.Rows)
        {
            var fields = new Fields(table, row, report);
            // The checks form one chain, so a row gets one error from it at a time, and the class
            // and grade are known before a Ship is made.
            if (!classes.TryGetValue(fields.Text("class"), out ShipClass? shipClass))
                report.Error(row.At, $"there is no ship class \"{fields.Text("class")}\"");
            else if (!grades.TryGetValue(fields.Int("grade"), out ShipGrade? grade))
                report.Error(row.At, $"there is no grade {fields.Text("grade")}");
            else if (Mistake(fields) is { } mistake)
                report.Error(row.At, mistake);
            else
                ships.Add(new Ship(fields, shipClass, grade));
        }

        return ships;
    }

    /// <summary>
    /// Gives the first mistake found, or null when the row can be used.
    /// </summary>
    private static string? Mistake(Fields row)
    {
        if (Mount.ParseAll(row.Text("turrets")) is null)
            return "turrets: write them as \"A3 B3 Y3\"";
        if (Mount.ParseAll(row.Text("tubes")) is null)
            return "tubes: write them as \"C4 C4\"";
        // ParseSecondary gives zeros both for no text and for unreadable text, so the length tells
        // them apart. "0x2 127" is refused as well.
        if (row.Text("secondary").Length > 0 && ParseSecondary(row.Text("secondary")).Mounts == 0)
            return "secondary: write it as \"10x2 127\"";
        foreach (string column in s_needed)
        {
            if (row.Real(column) <= 0)
                return $"{column} must be above 0";
        }

        // A ship without turrets, such as a carrier, may leave its calibre at 0.
        if (row.Text("turrets").Length > 0 && row.Real("calibre") <= 0)
            return "turrets need a calibre";
        return row.Text("class") == "submarine" && row.Real("dive_speed") <= 0 ? "a submarine needs a dive_speed" : null;
    }

    /// <summary>
    /// "10x2 127" splits into 10 mounts, 2 barrels and calibre 127. Any other number of parts gives
    /// zeros, even when only a second space is added, because empty parts count.
    /// </summary>
    private static (int Mounts, int Barrels, double Calibre) ParseSecondary(string text)
    {
        string[] parts = text.Split('x', ' ');
        return
            parts.Length == 3
            && int.TryParse(parts[0], out int mounts)
            && int.TryParse(parts[1], out int barrels)
            && double.TryParse(parts[2], CultureInfo.InvariantCulture, out double calibre)
            ? (mounts, barrels, calibre)
            : (0, 0, 0);
    }
}
