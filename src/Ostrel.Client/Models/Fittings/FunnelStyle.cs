namespace Ostrel.Client.Models;

public sealed record FunnelStyle
{
    /// <summary>Metres that it leans back for each metre of height.</summary>
    public float Rake { get; init; } = 0.05f;

    /// <summary>Length of its plan as a multiple of its width.</summary>
    public float Oval { get; init; } = 1.5f;

    /// <summary>"cap": a wide hood; "slant": cut off in a slope; "ring": a plain thick edge.</summary>
    public string Top { get; init; } = "ring";

    /// <summary>Height over the main deck, as a part of the beam.</summary>
    public float Height { get; init; } = 0.6f;

    public float Width { get; init; } = 0.2f;

    /// <summary>The foot is drawn forward, as where several uptakes join in one funnel.</summary>
    public float Trunk { get; init; }

    public bool BlackTop { get; init; } = true;

    /// <summary>Where a walk runs around it, as a part of the height; 0 for none.</summary>
    public float Walk { get; init; } = 0.6f;

    public static FunnelStyle Read(ModelText t)
    {
        var d = new FunnelStyle();
        return new FunnelStyle
        {
            Rake = t.Number("rake", d.Rake),
            Oval = t.Number("oval", d.Oval),
            Top = t.Text("top", d.Top),
            Height = t.Number("height", d.Height),
            Width = t.Number("width", d.Width),
            Trunk = t.Number("trunk", d.Trunk),
            BlackTop = !t.Has("plainTop"),
            Walk = t.Number("walk", d.Walk),
        };
    }
}
