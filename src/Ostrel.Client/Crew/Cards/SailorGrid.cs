/*
 * Shows sailors in a recycling list whose columns follow the width of the widget. Show supplies
 * the data and the way to fill a tile, while OnLateFrame works out columns and gaps whenever the
 * width has changed.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Any number of sailors, in as many columns as its width holds.</summary>
public sealed class SailorGrid : Component
{
    private const float TileWidth = 220,
        LeastGap = 10,
        BarWidth = 20;

    private IReadOnlyList<PlayerSailor> _sailors = [];
    private Action<SailorTile, PlayerSailor>? _fill;
    private float _width;

    public RecyclingList List = null!;

    /// <summary>Shown in place of an empty list.</summary>
    public Label Empty = null!;

    public void Show(IReadOnlyList<PlayerSailor> sailors, Action<SailorTile, PlayerSailor> fill, [NameOf("text")] string whenEmpty)
    {
        (_sailors, _fill) = (sailors, fill);
        // Set only once: it reads the fields anew for each tile, so a later Show changes sailors
        // and filling without replacing it.
        List.Fill ??= (tile, index) => _fill!(tile.Need<SailorTile>(), _sailors[index]);
        List.Count = sailors.Count;
        Empty.Key = whenEmpty;
        Empty.Node.Active = sailors.Count == 0;
    }

    public void ScrollToTop() => Node.Need<ScrollView>().Reset();

    protected override void OnLateFrame()
    {
        float width = Node.Need<Widget>().Size.X - BarWidth;
        if (width == _width)
            return;
        _width = width;
        // A width of 1000 gives 1010 / 230, so 4 columns, and a gap of 120 / 3 = 40. At least 2
        // columns keep the divisor of the gap above zero.
        List.Columns = Math.Max(2, (int)((width + LeastGap) / (TileWidth + LeastGap)));
        List.Gap = List.Gap with { X = MathF.Floor((width - (List.Columns * TileWidth)) / (List.Columns - 1)) };
        List.Refresh();
    }
}
