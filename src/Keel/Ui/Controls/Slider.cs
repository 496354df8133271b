using System.Numerics;

namespace Keel;

/// <summary>A progress bar that the player moves, by its thumb or by pressing anywhere on it.</summary>
public sealed class Slider : ProgressBar
{
    /// <summary>Moves along with the value.</summary>
    public Widget? Thumb { get; set; }

    /// <summary>How many places the thumb can take; 0 for any.</summary>
    public int Steps { get; set; }

    /// <summary>Raised when the player lets go.</summary>
    public Signal Finished { get; } = new();

    protected override float Settle(float value)
    {
        value = base.Settle(value);
        return Steps > 1 ? MathF.Round(value * (Steps - 1)) / (Steps - 1) : value;
    }

    protected override void OnCreated()
    {
        TouchArea touch = Node.GetOrAdd<TouchArea>();
        touch.Margin = Math.Max(touch.Margin, 16);
        touch.Pressed.Add(Follow);
        touch.Dragged.Add(_ => Follow());
        touch.Released.Add(Finished.Raise);
    }

    protected override void Show()
    {
        base.Show();
        if (!Thumb.Exists() || Node.Widget is not { } bar)
            return;
        Rect rect = bar.Rect;
        Vector3 at = Thumb.Node.LocalPosition;
        if (Upright)
            at.Y = rect.Min.Y + Inset + Value * (rect.Height - 2 * Inset);
        else
            at.X = rect.Min.X + Inset + Value * (rect.Width - 2 * Inset);
        if (Thumb.Node.LocalPosition != at)
            Thumb.Node.LocalPosition = at;
    }

    private void Follow()
    {
        if (Node.Widget is not { } bar)
            return;
        Vector2 point = Node.TouchArea!.PointerAt - bar.Rect.Min - new Vector2(Inset);
        Value = Upright ? point.Y / (bar.Height - 2 * Inset) : point.X / (bar.Width - 2 * Inset);
    }
}
