using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Keel;

namespace Ostrel.Client;

/// <summary>Where in its scroll view a child shall stand.</summary>
public enum ScrollViewPosition
{
    left = 0,
    right = 1,
    down = 2,
}

/// <remarks>Finds and places widgets.</remarks>
public static partial class GameUtil
{
    private const float SpringStrength = 40;

    /// <summary>A routine that brings a scroll view back to its start when what was put into it has its size.</summary>
    public static IEnumerable<Wait> SetDragAmountTopLeft(ScrollView scrollView)
    {
        yield return Wait.Frame;
        if (scrollView.Exists() && scrollView.Node.Active)
            scrollView.Reset();
    }

    /// <summary>Glides until a widget of the scroll view stands in its middle.</summary>
    public static void ScrollViewCenterChild(ScrollView scrollView, Node tartet)
    {
        if (scrollView.Node.Get<Panel>() is { Clips: true })
            scrollView.CenterOn(tartet, SpringStrength);
    }

    /// <summary>Glides until a cell stands at a side of the scroll view, or as near as the ends of the list allow.</summary>
    public static void SetScrollviewChildPosition(
        ScrollView scrollview,
        Node target,
        ScrollViewPosition position,
        float strength = SpringStrength
    )
    {
        if (scrollview.Node.Get<Panel>() is not { Clips: true } panel || target.Get<Widget>() is not { } widget)
            return;
        if ((scrollview.Content ?? scrollview.Node.Children.FirstOrDefault()) is not { } content)
            return;
        Rect view = panel.Rect,
            cell = widget.RectIn(scrollview.Node);
        Vector2 way = position switch
        {
            ScrollViewPosition.left => new Vector2(view.Min.X - cell.Min.X, 0),
            ScrollViewPosition.right => new Vector2(view.Max.X - cell.Max.X, 0),
            _ => new Vector2(0, view.Min.Y - cell.Min.Y),
        };
        scrollview.Glide(new Vector2(content.LocalPosition.X, content.LocalPosition.Y) + way, strength);
    }

    /// <summary>Shows a row of a list that has changed: the list starts anew and glides to the row.</summary>
    public static void AdjustWidgetSize(ScrollView scrollview, Table table, int index)
    {
        table.Arrange();
        scrollview.Reset();
        IReadOnlyList<Node> rows = table.Node.Children;
        if (index > 0 && index < rows.Count)
            scrollview.Show(rows[index], SpringStrength);
    }

    /// <summary>A touch at this place of the window means the screen, not what lies behind it.</summary>
    public static bool IsTouchHoverWidget(Vector2 position) => Engine.Current.Ui.Pointers.Find(position) is not null;

    /// <summary>The rectangle's far sides lie outside it.</summary>
    public static bool IsPositionInRect(Vector2 pos, Rect rect) =>
        pos.X >= rect.Min.X && pos.X < rect.Max.X && pos.Y >= rect.Min.Y && pos.Y < rect.Max.Y;

    /// <summary>The component of the first direct child of that name that has one.</summary>
    public static T? GetChildByName<T>(Node container, string name)
        where T : Component =>
        container.Children.Where(child => child.Name == name).Select(child => child.Get<T>()).FirstOrDefault(found => found is not null);

    public static bool TryGetChild<T>(Node container, string name, [NotNullWhen(true)] out T? child)
        where T : Component => (child = GetChildByName<T>(container, name)) is not null;

    /// <summary>Puts the node and all below it on a layer.</summary>
    public static void ChangeLayersRecursively(Node trans, string name)
    {
        trans.Layer = trans.Engine.Layers.Number(name);
        foreach (Node child in trans.Children)
            ChangeLayersRecursively(child, name);
    }

    /// <summary>"/UI Root/Panel/Ok".</summary>
    public static string GetGameObjectPath(Node obj) => "/" + obj.Path;

    /// <summary>Lets a text keep its size: what doesn't fit ends with "...".</summary>
    public static void LabelOmit(Label label) => label.Fit = TextFit.Cut;

    /// <summary>A very wide window: screens widen their margins.</summary>
    public static bool IsVeryWideScreen()
    {
        Vector2 window = Engine.Current.Ui.WindowSize;
        return window.X / window.Y > 2.02f;
    }
}
