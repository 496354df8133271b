using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

public enum FullScreenMode
{
    /// <summary>Takes the screen's shape.</summary>
    Free = 0,

    /// <summary>Keeps its shape and covers the screen.</summary>
    AspectFill = 1,

    /// <summary>Keeps its shape and shows as a whole.</summary>
    AspectFit = 2,
}

/// <summary>Makes its widget as large as the screen, wherever it is in the tree, and keeps it so when the window changes.</summary>
public sealed class FullScreenWidget : Component
{
    private Vector2 _fitted;

    public FullScreenMode fullScreenMode;

    protected override void OnLateFrame()
    {
        if (Node.GetAbove<Screen>() is not { } screen || screen.Size == _fitted)
            return;
        Vector2 size = _fitted = screen.Size;
        Widget widget = Node.Need<Widget>();
        if (fullScreenMode != FullScreenMode.Free && widget is Sprite { Picture: not null } sprite)
        {
            sprite.UseNaturalSize();
            Vector2 times = size / sprite.Size;
            size = sprite.Size * (fullScreenMode == FullScreenMode.AspectFill ? Math.Max(times.X, times.Y) : Math.Min(times.X, times.Y));
        }
        Node.Position = screen.Node.Position;
        widget.Size = size / (Node.WorldPose.Scale / screen.Node.WorldPose.Scale).AsVector2();
    }
}
