/*
 * Holds a value that Settle has put in order, and draws it by changing the front's fill or its
 * length. Set draws at once only while the bar is shown; OnShown catches up afterwards, and
 * OnLateFrame draws again so that the front follows a bar whose size changes. Subclasses change
 * the rules through Settle and the picture through Show.
 */
namespace Keel;

/// <summary>Shows a value between 0 and 1 as the length, or the filled part, of its front.</summary>
public class ProgressBar : Component
{
    private float _value;

    public Widget? Front { get; set; }

    /// <summary>The front grows upwards.</summary>
    public bool Upright { get; set; }

    /// <summary>Distance of the front from the ends of the bar.</summary>
    public float Inset { get; set; }

    public Signal<float> Changed { get; } = new();

    public float Value
    {
        get => _value;
        set => Set(value, raise: true);
    }

    public void SetSilently(float value) => Set(value, raise: false);

    protected override void OnShown() => Show();

    protected override void OnLateFrame() => Show();

    /// <summary>
    /// NaN has to go here: it passes through Clamp and equals nothing, so Set would take it for a
    /// change each time.
    /// </summary>
    protected virtual float Settle(float value) => Math.Clamp(float.IsNaN(value) ? 0 : value, 0, 1);

    protected virtual void Show()
    {
        if (!Front.Exists())
            return;
        if (Front is Sprite { Shape: SpriteShape.Filled } filled)
        {
            filled.Fill = _value;
            return;
        }
        if (Node.Widget is not { } bar)
            return;
        float whole = (Upright ? bar.Height : bar.Width) - 2 * Inset;
        float shortest = Front is Sprite { Picture.Frame: { } frame } ? frame.Radius * 2 : 0;
        // Keeps room for both rounded ends: with radius 10 and 200 to fill, 0.05 gives 20 instead
        // of 10, but 0 gives 0.
        float length = _value <= 0 ? 0 : Math.Max(Math.Min(shortest, whole), _value * whole);
        if (Upright)
            Front.Height = length;
        else
            Front.Width = length;
    }

    private void Set(float value, bool raise)
    {
        value = Settle(value);
        if (_value == value)
            return;
        _value = value;
        if (IsShown)
            Show();
        if (raise)
            Changed.Raise(value);
    }
}
