using System.Numerics;

namespace Keel;

/// <summary>Fades a widget and all below it.</summary>
public sealed class TweenAlpha : Tween<float>
{
    public override float Value
    {
        get => Node.Need<Widget>().Alpha;
        set => Node.Need<Widget>().Alpha = value;
    }

    protected override float Mix(float from, float to, float t) => from + (to - from) * t;
}

public sealed class TweenColor : Tween<Color>
{
    public override Color Value
    {
        get => Node.Need<Widget>().Color;
        set => Node.Need<Widget>().Color = value;
    }

    protected override Color Mix(Color from, Color to, float t) => Color.Mix(from, to, t);
}

public sealed class TweenSize : Tween<Vector2>
{
    public override Vector2 Value
    {
        get => Node.Need<Widget>().Size;
        set => Node.Need<Widget>().Size = value;
    }

    protected override Vector2 Mix(Vector2 from, Vector2 to, float t) => from + (to - from) * t;
}

/// <summary>Moves a widget that anchors hold.</summary>
public sealed class TweenShift : Tween<Vector2>
{
    public override Vector2 Value
    {
        get => Node.Need<Widget>().Shift;
        set => Node.Need<Widget>().Shift = value;
    }

    protected override Vector2 Mix(Vector2 from, Vector2 to, float t) => from + (to - from) * t;
}

/// <summary>Moves a progress bar, a slider or the filled part of a sprite.</summary>
public class TweenFill : Tween<float>
{
    public override float Value
    {
        get => Node.Get<ProgressBar>()?.Value ?? Node.Need<Sprite>().Fill;
        set
        {
            if (Node.Get<ProgressBar>() is { } bar)
                bar.Value = value;
            else
                Node.Need<Sprite>().Fill = value;
        }
    }

    protected override float Mix(float from, float to, float t) => from + (to - from) * t;
}

/// <summary>Counts the number on a label up or down.</summary>
public class TweenNumber : Tween<double>
{
    private double _value;

    /// <summary>How the number is written, as in "{0:N0} t".</summary>
    public string Format { get; set; } = "{0:N0}";

    public override double Value
    {
        get => _value;
        set
        {
            _value = value;
            Node.Need<Label>().Text = string.Format(System.Globalization.CultureInfo.InvariantCulture, Format, value);
        }
    }

    protected override double Mix(double from, double to, float t) => from + (to - from) * t;
}
