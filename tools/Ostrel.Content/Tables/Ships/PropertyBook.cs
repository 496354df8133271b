/*
 * Translates property names into ids and keeps the greatest value seen of each, which scales the
 * rating bars. Write does both for a component, and AddTable later puts the maxima into the
 * ship_property table. AddTable must therefore run after the last Write, or greater values written
 * later would be missing from max_value.
 */
using System.Globalization;

namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// The ship properties of ship_properties.tsv: writes values by their ids and learns the greatest of each for the rating bars.
/// </summary>
public sealed class PropertyBook
{
    private readonly Table _source;
    private readonly Report _report;
    private readonly Dictionary<string, string> _ids;
    /// <summary>
    /// Filled by Write and read by AddTable. A property not seen yet counts as 0, so negative
    /// values never lower it.
    /// </summary>
    private readonly Values _greatest = [];

    public PropertyBook(Table source, Report report)
    {
        (_source, _report) = (source, report);
        // ToDictionary throws when two rows share a keyname.
        _ids = _source.Rows.ToDictionary(r => _source.Get(r, "keyname"), r => _source.Get(r, "id"));
    }

    /// <summary>"id-value,id-value", as the game stores the values of a component.</summary>
    public string Write(Source at, Values values)
    {
        foreach ((string property, double value) in values)
            _greatest[property] = Math.Max(value, _greatest.GetValueOrDefault(property));
        return string.Join(',', values.Select(v => $"{IdOf(at, v.Key)}-{Format(v.Value)}"));
    }

    public string IdOf(Source at, string property)
    {
        if (_ids.TryGetValue(property, out string? id))
            return id;
        // The "0" lets the run go on after the error, so further mistakes can be reported too.
        _report.Error(at, $"there is no ship property \"{property}\"");
        return "0";
    }

    /// <summary>
    /// The invariant culture keeps a point as decimal sign, since Write separates its pairs by
    /// commas: 30 / 1.06 becomes "28.3019".
    /// </summary>
    public static string Format(double value) => Math.Round(value, 4).ToString(CultureInfo.InvariantCulture);

    public void AddTable(Dataset data)
    {
        Table table = data.Add(
            Table.Define("ship_property", "id:id keyname:key name:label unit sort:int detail max_value:real capacity_factor:real hide:int")
        );
        foreach (Row row in _source.Rows)
        {
            var fields = new Fields(_source, row, _report);
            (string key, int hide, string unit) = (fields.Text("keyname"), fields.Int("hide"), fields.Text("unit"));
            // A property without a value above 0 takes 1, which keeps the division for
            // capacity_factor from dividing by zero.
            double greatest = _greatest.GetValueOrDefault(key) is > 0 and var g ? g : 1;
            table.Add(
                row.At,
                ("id", fields.Text("id")),
                ("keyname", key),
                ("name", hide == 0 ? $"property_{key}" : ""),
                ("unit", unit.Length > 0 ? unit : " "),
                ("sort", fields.Int("id")),
                ("max_value", greatest),
                ("capacity_factor", fields.Real("rating") / greatest),
                ("hide", hide)
            );
        }
    }
}
