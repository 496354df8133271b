using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Finds room for tips beside the finger or the mouse. All lengths are in units of the screen, whose middle is 0,0.</summary>
public static class TipPlace
{
    /// <summary>From the touch to the near side of the tip.</summary>
    private const float Distance = 350;
    private const float Rise = 200;

    /// <summary>Between a tip and what it explains.</summary>
    private const float Gap = 12;

    /// <summary>Keeps clear of the bar at the top.</summary>
    private const float TopMargin = 190;

    /// <summary>The upper left corner of a tip that stands beside a touch, towards the middle of the screen.</summary>
    public static Vector2 Beside(Vector2 touch, Vector2 tip, Vector2 screen)
    {
        float otherSide = tip.X + 2 * Distance;
        Vector2 end = screen / 2;
        float x = touch.X > 0 ? touch.X - Distance - tip.X : touch.X + Distance;
        if (x + tip.X > end.X)
            x -= otherSide;
        if (x < -end.X)
            x += otherSide;
        float y = Math.Min(touch.Y + Rise, end.Y - TopMargin);
        return new Vector2(x, Math.Max(y, tip.Y - end.Y));
    }

    /// <summary>The upper left corner of a tip above or below what it explains, which it leaves in view, towards the middle of the screen.</summary>
    public static Vector2 Clear(Rect explained, Vector2 touch, Vector2 tip) =>
        new(touch.X <= 0 ? touch.X : touch.X - tip.X, touch.Y <= 0 ? explained.Max.Y + Gap + tip.Y : explained.Min.Y - Gap);
}
