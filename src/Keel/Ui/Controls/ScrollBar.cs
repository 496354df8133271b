/*
 * Couples a track and its thumb to a scroll view in both directions. OnLateFrame reads the view's
 * shown part and progress and lays out the thumb; Follow turns a press or drag on the track into
 * progress, which the next late frame shows.
 */
using System.Numerics;

namespace Keel;

/// <summary>Shows how far a scroll view has moved, and moves it. It hides while all fits.</summary>
public sealed class ScrollBar : Component
{
    private const float ShortestThumb = 60;

    public ScrollView? View { get; set; }

    public Widget? Thumb { get; set; }

    protected override void OnCreated()
    {
        View ??= Node.GetAbove<ScrollView>();
        TouchArea touch = Node.GetOrAdd<TouchArea>();
        touch.Margin = Math.Max(touch.Margin, 12);
        touch.Pressed.Add(Follow);
        touch.Dragged.Add(_ => Follow());
    }

    protected override void OnLateFrame()
    {
        if (View is null || Thumb is null || Node.Widget is not { } track)
            return;
        float part = View.ShownPart;
        bool shows = part < 0.999f;
        if (Thumb.Node.Active != shows)
            Thumb.Node.Active = shows;
        // The track only turns transparent, as its node also carries this component; the thumb's
        // node is switched off.
        track.Alpha = shows ? 1 : 0;
        if (!shows)
            return;
        bool sideways = View.Axis == ScrollAxis.Horizontal;
        float whole = sideways ? track.Width : track.Height,
            length = Math.Max(ShortestThumb, whole * part);
        // Measured from the track's centre: with a track of 400 and a thumb of 100, progress 0
        // gives 150 and progress 1 gives -150. Sideways the sign is turned, so progress runs from
        // left to right.
        float at = (whole - length) * (0.5f - View.Progress);
        Thumb.Size = sideways ? new Vector2(length, Thumb.Height) : new Vector2(Thumb.Width, length);
        Vector3 place = sideways ? new Vector3(-at, 0, 0) : new Vector3(0, at, 0);
        if (Thumb.Node.LocalPosition != place)
            Thumb.Node.LocalPosition = place;
    }

    private void Follow()
    {
        if (View is null || Thumb is null || Node.Widget is not { } track)
            return;
        Vector2 at = Node.TouchArea!.PointerAt - track.Rect.Center;
        // The reverse of the layout above, with the thumb's centre at the pointer. Max keeps the
        // divisor from reaching 0 when the thumb fills the track.
        float way =
            View.Axis == ScrollAxis.Horizontal
                ? at.X / Math.Max(1, track.Width - Thumb.Width)
                : -at.Y / Math.Max(1, track.Height - Thumb.Height);
        View.Progress = Math.Clamp(way + 0.5f, 0, 1);
    }
}
