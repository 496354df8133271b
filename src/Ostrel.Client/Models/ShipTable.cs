/*
 * Turns tab-separated text into ship plans keyed by name, whatever the case of the letters. The
 * first row that is neither empty nor marked with '#' names the columns; each later row goes
 * through Plan, which asks for cells by column name, so the columns may stand in any order.
 */
using System.Globalization;

namespace Ostrel.Client.Models;

/// <summary>Reads the ship table of the content: the columns that decide how a ship looks.</summary>
public static class ShipTable
{
    public static Dictionary<string, ShipPlan> Read(string text)
    {
        var plans = new Dictionary<string, ShipPlan>(StringComparer.OrdinalIgnoreCase);
        Dictionary<string, int>? columns = null;
        foreach (string line in text.Split('\n'))
        {
            if (line.Length == 0 || line[0] == '#')
                continue;
            string[] cells = line.TrimEnd('\r').Split('\t');
            if (columns is null)
            {
                // A header cell such as "beam:float" gives the name "beam"; two columns of one
                // name throw here.
                columns = cells.Select((name, i) => (Name: name.Split(':')[0], i)).ToDictionary(c => c.Name, c => c.i);
                continue;
            }
            // A row that ends early reads as empty cells, but a column missing from the header
            // throws.
            ShipPlan plan = Plan(name => columns[name] < cells.Length ? cells[columns[name]] : "");
            // A later row replaces an earlier one of the same name.
            plans[plan.Name] = plan;
        }
        return plans;
    }

    private static ShipPlan Plan(Func<string, string> cell)
    {
        return new ShipPlan
        {
            Name = cell("keyname"),
            Nation = cell("nation"),
            Class = Enum.Parse<ShipClass>(cell("class"), ignoreCase: true),
            Grade = (int)Number("grade"),
            Year = (int)Number("year"),
            Length = Number("length"),
            Beam = Number("beam"),
            Draught = Number("draft"),
            Calibre = Number("calibre"),
            Turrets = cell("turrets"),
            Secondary = cell("secondary"),
            Tubes = cell("tubes"),
            Funnels = (int)Number("funnels"),
            Masts = (int)Number("masts"),
        };

        // An empty cell counts as 0, and the invariant culture reads "7.5" alike under any system
        // language.
        float Number(string name) => cell(name) is { Length: > 0 } text ? float.Parse(text, CultureInfo.InvariantCulture) : 0;
    }
}
