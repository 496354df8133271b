/*
 * Spreads boxes of property lines over equal columns and puts each box into the column that is
 * shortest so far. Show keeps the boxes and builds them; OnLateFrame builds again from the kept
 * list when the width has changed, so callers needn't care about resizing.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A box of values for each of some components, in as many columns as the window has room for.</summary>
public sealed class PropertyBoxes : Component
{
    private const float NarrowestBox = 700,
        Gap = 20;

    /// <summary>The height of a box's head and margins, in lines.</summary>
    private const int HeadLines = 3;

    private IReadOnlyList<(Item Component, List<PropertyLine> Lines)> _boxes = [];
    private float _width;

    public Template Column = null!,
        Box = null!,
        Row = null!;
    public Widget Columns = null!;

    public void Show(IReadOnlyList<(Item Component, List<PropertyLine> Lines)> boxes)
    {
        _boxes = boxes;
        Build();
        Node.Need<ScrollView>().Reset();
    }

    protected override void OnLateFrame()
    {
        // Differences below 1 are ignored, so tiny shifts in layout don't cause a rebuild.
        if (MathF.Abs(Columns.Width - _width) >= 1)
            Build();
    }

    private void Build()
    {
        _width = Columns.Width;
        int count = Math.Max(1, (int)(_width / NarrowestBox));
        // A width of 1500 holds 2 columns of (1500 + 20) / 2 - 20 = 740, which fill it together
        // with one gap.
        float width = ((_width + Gap) / count) - Gap;
        int[] heights = new int[count];
        List<Node> columns = Columns.Node.FillRows(Column, heights, (column, _) => column.Need<Widget>().Width = width);
        foreach ((Item component, List<PropertyLine> lines) in _boxes)
        {
            // On a tie the first column wins: heights of 8, 5 and 5 give index 1. Heights are
            // counted in lines, not measured.
            int shortest = Array.IndexOf(heights, heights.Min());
            heights[shortest] += HeadLines + lines.Count;
            Node box = Box.Spawn(columns[shortest]);
            box.Name = component.SubFamilie.KeyName;
            box.Child("Head/Icon")!.Need<Sprite>().Name = component.Icon;
            box.Child("Head/Text")!.Need<Label>().Key = component.NameKey;
            foreach (PropertyLine line in lines)
                Row.Spawn(box).Need<ShipPropertyContainer>().Show(line);
        }
    }
}
