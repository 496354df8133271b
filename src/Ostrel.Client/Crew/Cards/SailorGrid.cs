using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Any number of sailors, in as many columns as its width holds.</summary>
public sealed class SailorGrid : Component
{
    private const float ColumnWidth = 232;

    private IReadOnlyList<PlayerSailor> _sailors = [];
    private Action<SailorTile, PlayerSailor>? _fill;

    public RecyclingList List = null!;

    /// <summary>Shown in place of an empty list.</summary>
    public Label Empty = null!;

    public void Show(IReadOnlyList<PlayerSailor> sailors, Action<SailorTile, PlayerSailor> fill, [NameOf("text")] string whenEmpty)
    {
        (_sailors, _fill) = (sailors, fill);
        List.Fill ??= (tile, index) => _fill!(tile.Need<SailorTile>(), _sailors[index]);
        List.Count = sailors.Count;
        Empty.Key = whenEmpty;
        Empty.Node.Active = sailors.Count == 0;
    }

    public void ScrollToTop() => Node.Need<ScrollView>().Reset();

    protected override void OnLateFrame()
    {
        int columns = Math.Max(1, (int)(Node.Widget!.Size.X / ColumnWidth));
        if (columns == List.Columns)
            return;
        List.Columns = columns;
        List.Refresh();
    }
}
