using System.Numerics;

namespace Keel;

/// <summary>
/// The virtual canvas that all widgets live on: its middle is 0,0, y goes up, it is always as high as
/// <see cref="UnitsHigh"/> says and as wide as the window's shape makes it.
/// </summary>
public sealed class Screen : Panel
{
    public const float DefaultHeight = 1836;

    /// <summary>Screens are laid out for 4:3 and wider; a narrower window gets more height instead of less width.</summary>
    private const float NarrowestShape = 4f / 3;

    public float UnitsHigh { get; set; } = DefaultHeight;

    /// <summary>Higher ones lie over lower ones; among equals the one shown last is on top.</summary>
    public int Order { get; set; }

    /// <summary>Window pixels per unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>A point of the canvas in window pixels, from the top left.</summary>
    public Vector2 ToWindow(Vector2 point) => Engine.Ui.WindowSize / 2 + new Vector2(point.X, -point.Y) * Scale;

    /// <summary>A window pixel as a point of the canvas.</summary>
    public Vector2 FromWindow(Vector2 pixel)
    {
        Vector2 p = (pixel - Engine.Ui.WindowSize / 2) / Scale;
        return new Vector2(p.X, -p.Y);
    }

    /// <summary>The height of the smallest text that can be read, in units of a node.</summary>
    internal static float SmallestTextOn(Node node) =>
        node.GetAbove<Screen>() is { } screen ? Ui.SmallestText / (screen.Scale * (node.GetAbove<Shrink>()?.Scale ?? 1)) : 0;

    internal void FitWindow()
    {
        Vector2 window = Engine.Ui.WindowSize;
        float before = Scale;
        Scale = Math.Min(window.Y / UnitsHigh, window.X / (UnitsHigh * NarrowestShape));
        Size = window / Scale;
        if (Scale != before)
            Engine.Receivers.Broadcast("OnScreenScaled");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        FitWindow();
    }

    protected override void OnShown()
    {
        Engine.Ui.Add(this);
        FitWindow();
    }

    protected override void OnHidden() => Engine.Ui.Remove(this);
}
