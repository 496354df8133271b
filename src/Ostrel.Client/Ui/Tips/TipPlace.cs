using System.Numerics;

namespace Ostrel.Client.Ui;

/// <summary>Finds room for tips beside the finger or the mouse. All lengths are in units of the screen, whose middle is 0,0.</summary>
public static class TipPlace
{
    /// <summary>From the touch to the near side of the tip.</summary>
    private const float Distance = 350;
    private const float Rise = 200;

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

    /// <summary>The middle of a tip that begins at the touch and reaches towards the middle of the screen.</summary>
    public static Vector2 Towards(Vector2 touch, Vector2 tip) =>
        new(touch.X + (touch.X <= 0 ? tip.X : -tip.X) / 2, touch.Y + (touch.Y <= 0 ? tip.Y : -tip.Y) / 2);
}
