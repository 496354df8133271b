/*
 * Builds the picture of one nation's research tree from spawned templates. Build asks TreeLayout
 * for cell positions, fits the cell size to the room, then places bands, grade headers, unlock
 * lines and cards, with Middle turning cells into local points. It remembers cards and line parts,
 * so that Redraw can later refresh their look without moving anything. Build adds to these lists
 * without clearing them, so it is meant to run once for each container.
 */
using System.Numerics;
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The research tree of one nation. It spreads over the room it is given, and is wider only where cards would get too small.</summary>
public sealed class ShipsIconContainer : Component
{
    private const float CaptionWidth = 190,
        HeaderHeight = 76,
        LineWidth = 5;
    private static readonly Vector2 s_smallestCell = new(296, 196),
        s_largestCell = new(420, 262),
        s_gap = new(44, 30);

    private readonly List<ResearchCard> _cards = [];
    private readonly List<(ShipProto Ship, Widget Part)> _lines = [];
    /// <summary>
    /// Set early in Build; Middle and DrawUnlockLine depend on it.
    /// </summary>
    private Vector2 _cell;

    public Template Band = null!,
        GradeHeader = null!,
        Line = null!,
        Arrow = null!,
        ShipIconPrefab = null!;

    public IReadOnlyList<ResearchCard> Cards => _cards;

    public void Build(IReadOnlyCollection<ShipProto> ships, Vector2 room)
    {
        var layout = new TreeLayout(ships);
        // At least one row, so that a nation without ships does not lead to a division by zero.
        var cells = new Vector2(ShipProto.MaxStars, Math.Max(1, layout.Rows));
        var margin = new Vector2(CaptionWidth, HeaderHeight);
        // With a room 1000 high, four rows get (1000 - 76) / 4 = 231 each. Six would get 154, are
        // held at 196, and make the tree 1252 high, taller than the room.
        _cell = Vector2.Clamp((room - margin) / cells, s_smallestCell, s_largestCell);
        Vector2 size = margin + (_cell * cells);
        Node.Need<Widget>().Size = size = size with { X = MathF.Max(size.X, room.X) };
        foreach ((string kind, int firstRow, int rows) in layout.Bands)
        {
            // The band is centred on its rows: three rows from row 2 have their middle at 2 + 1 =
            // 3.
            Widget band = Put(Band, new Vector2(size.X / 2, Middle(new Vector2(0, firstRow + ((rows - 1) / 2f))).Y));
            band.Size = new Vector2(size.X, (rows * _cell.Y) - 8);
            band.Node.Part<Sprite>("Icon").Name = kind == TreeLayout.Premium ? "icon-crown" : kind;
            band.Node.Part<Label>("Text").Key = kind == TreeLayout.Premium ? "tree_premium" : kind;
        }
        for (int grade = 1; grade <= ShipProto.MaxStars; grade++)
            Put(GradeHeader, new Vector2(Middle(new Vector2(grade - 1, 0)).X, -HeaderHeight / 2)).Node.Need<Sprite>().Name =
                $"Grade_{grade}";
        // Earlier ships that have no cell are left out, because Route looks both ends up and would
        // throw.
        foreach (ShipProto ship in ships)
        foreach (ShipProto earlier in ship.PreShipProtos.Where(layout.Cells.ContainsKey))
            DrawUnlockLine(ship, Array.ConvertAll(layout.Route(earlier, ship), Middle));
        foreach ((ShipProto ship, Vector2 cell) in layout.Cells)
        {
            Widget card = Put(ShipIconPrefab, Middle(cell));
            // The size has to be set before the ship, whose setter scales the picture from it.
            card.Size = _cell - s_gap;
            _cards.Add(card.Node.Need<ResearchCard>());
            _cards[^1].ShipProto = ship;
        }
        TintLines();
    }

    public void Redraw()
    {
        foreach (ResearchCard card in _cards)
            card.UpdateIcon();
        TintLines();
    }

    /// <summary>
    /// Cells count downwards but local y grows upwards, hence the minus signs. With cells of 300 by
    /// 200, cell (1, 2) lies at (640, -576).
    /// </summary>
    private Vector2 Middle(Vector2 cell) => new(CaptionWidth + ((cell.X + 0.5f) * _cell.X), -HeaderHeight - ((cell.Y + 0.5f) * _cell.Y));

    private Widget Put(Template template, Vector2 at)
    {
        Node node = template.Spawn(Node);
        node.LocalPosition = new Vector3(at, 0);
        return node.Need<Widget>();
    }

    private void DrawUnlockLine(ShipProto ship, Vector2[] points)
    {
        Vector2 halfCard = (_cell - s_gap) / 2,
            heading = Vector2.Normalize(points[^1] - points[^2]);
        // Each stretch of a route is horizontal or vertical, so the direction picks half the
        // card's width or half its height, and the line starts at the card's edge.
        points[0] += Vector2.Normalize(points[1] - points[0]) * halfCard;
        points[^1] -= heading * (halfCard + new Vector2(10));
        for (int i = 1; i < points.Length; i++)
        {
            Widget line = Put(Line, (points[i - 1] + points[i]) / 2);
            // The extra width gives the stretch its thickness and closes the corners: a horizontal
            // one of 120 becomes 125 by 5.
            line.Size = Vector2.Abs(points[i] - points[i - 1]) + new Vector2(LineWidth);
            _lines.Add((ship, line));
        }
        Widget arrow = Put(Arrow, points[^1]);
        arrow.Node.Need<Sprite>().Name =
            heading.X != 0 ? "icon-right"
            : heading.Y > 0 ? "icon-up"
            : "icon-down";
        _lines.Add((ship, arrow));
    }

    /// <summary>
    /// The colour follows the ship that a line leads to, not the one it starts from.
    /// </summary>
    private void TintLines()
    {
        foreach ((ShipProto ship, Widget part) in _lines)
            part.Color = Engine.Assets.Style.Color(
                new ShipProgress(ship).Stage switch
                {
                    ShipStage.Locked => "line",
                    ShipStage.Owned => "info",
                    _ => "accent",
                }
            );
    }
}
