using Keel;

namespace Ostrel.Client.Models;

/// <summary>What a face is made of. The ship shader reads it from the alpha of the vertex colour.</summary>
public enum Surface
{
    /// <summary>Plated and painted: takes the ship's pattern.</summary>
    Steel,

    /// <summary>Plated, but keeps its own colour under every pattern.</summary>
    Bare,

    /// <summary>Planks along the ship.</summary>
    Planks,

    /// <summary>Canvas, wood, cloth: smooth.</summary>
    Plain,

    /// <summary>Wire, rope and railings: from afar the shader keeps them as wide as a pixel, or they would break up into dots.</summary>
    Wire,

    /// <summary>Windows and portholes: some are lit by night.</summary>
    Glass,
}

public readonly record struct Paint(Color Color, Surface Surface = Surface.Plain)
{
    public Paint Shade(float factor) => this with { Color = new Color(Color.R * factor, Color.G * factor, Color.B * factor) };

    /// <summary>
    /// The vertex colour; its alpha steps down from 1 by a quarter for each surface, and glass lies between the last two.
    /// </summary>
    public uint ToVertex() => Color.WithAlpha(Surface == Surface.Glass ? 0.15f : 1 - (int)Surface * 0.25f).ToRgba();
}
