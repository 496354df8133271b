namespace Ostrel.Client.Models;

/// <summary>How a navy builds its gun houses.</summary>
public sealed record GunStyle
{
    /// <summary>How far the face leans back, as a part of the height.</summary>
    public float FaceSlope { get; init; } = 0.35f;

    /// <summary>How much the edges of the roof are cut off, 0..1.</summary>
    public float RoofCut { get; init; } = 0.18f;

    /// <summary>How much the corners are cut off, as a part of the width.</summary>
    public float FrontCut { get; init; } = 0.2f;

    public float BackCut { get; init; } = 0.12f;

    /// <summary>How much lower the roof is at the face, as a part of the height.</summary>
    public float RoofFall { get; init; } = 0.12f;

    /// <summary>Canvas over the gun ports: none, "white" or "black".</summary>
    public string Bags { get; init; } = "";

    /// <summary>Single guns up to this calibre, in millimetres, stand behind an open shield.</summary>
    public float OpenUpTo { get; init; }

    /// <summary>
    /// The second closes open shields, darkens the roofs against planes and puts a light gun on large ones; the third adds a radar
    /// and a wider rangefinder. Barrels grow each time.
    /// </summary>
    public int Version { get; init; } = 1;

    public static GunStyle Read(ModelText t, int version)
    {
        var d = new GunStyle();
        return new GunStyle
        {
            FaceSlope = t.Number("slope", d.FaceSlope),
            RoofCut = t.Number("roofCut", d.RoofCut),
            FrontCut = t.Number("frontCut", d.FrontCut),
            BackCut = t.Number("backCut", d.BackCut),
            RoofFall = t.Number("roofFall", d.RoofFall),
            Bags = t.Text("bags"),
            OpenUpTo = version == 1 ? t.Number("openUpTo") : 0,
            Version = version,
        };
    }
}
