using System.Numerics;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>
/// Where the ships of a nation stand: a column for each grade, rows for the premium ships and then for each class. Points are
/// in cells, with the middle of the first cell at 0,0 and y downwards.
/// </summary>
public sealed class TreeLayout
{
    public const string Premium = "premium";

    private static readonly string[] s_classOrder = ["submarine", "destroyer", "cruiser", "battleship", "carrier"],
        s_premiumOrder = ["battleship", "carrier", "destroyer", "submarine", "cruiser"];

    private readonly Dictionary<ShipProto, Vector2> _cells = [];

    /// <remarks>A class without ships takes no row.</remarks>
    public TreeLayout(IReadOnlyCollection<ShipProto> ships)
    {
        AddBand(Premium, ships.Where(ship => ship.CanBuyByDiamond).OrderBy(ship => Array.IndexOf(s_premiumOrder, ship.ShipType)));
        foreach (string kind in s_classOrder)
            AddBand(kind, ships.Where(ship => !ship.CanBuyByDiamond && ship.ShipType == kind).OrderBy(ship => ship.MinorType));
    }

    /// <summary>The rows of each class, and of <see cref="Premium"/>, from top to bottom.</summary>
    public List<(string Kind, int FirstRow, int Rows)> Bands { get; } = [];

    public int Rows { get; private set; }

    public IReadOnlyDictionary<ShipProto, Vector2> Cells => _cells;

    /// <summary>The corners of a line from the middle of one ship to that of another, around all ships in between.</summary>
    public Vector2[] Route(ShipProto earlier, ShipProto later)
    {
        Vector2 from = _cells[earlier],
            to = _cells[later],
            corner = new(from.X, to.Y);
        if (!_cells.Values.Any(cell => cell != from && cell != to && (IsOn(cell, from, corner) || IsOn(cell, corner, to))))
            return corner == from || corner == to ? [from, to] : [from, corner, to];
        float gapY = from.Y + (to.Y < from.Y ? -0.5f : 0.5f),
            gapX = to.X - 0.5f;
        return [from, new(from.X, gapY), new(gapX, gapY), new(gapX, to.Y), to];

        static bool IsOn(Vector2 cell, Vector2 a, Vector2 b) => Vector2.Clamp(cell, Vector2.Min(a, b), Vector2.Max(a, b)) == cell;
    }

    private void AddBand(string kind, IEnumerable<ShipProto> ships)
    {
        int rows = 0;
        foreach (IGrouping<long, ShipProto> grade in ships.GroupBy(ship => ship.Stars))
        {
            foreach ((int index, ShipProto ship) in grade.Index())
                _cells[ship] = new Vector2(grade.Key - 1, Rows + index);
            rows = Math.Max(rows, grade.Count());
        }
        if (rows > 0)
            Bands.Add((kind, Rows, rows));
        Rows += rows;
    }
}
