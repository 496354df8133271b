namespace Keel;

/// <summary>A picture. Its pixels are kept here until the renderer has taken them over.</summary>
public class Texture(string name, int width, int height)
{
    public string Name { get; } = name;

    public int Width { get; protected set; } = width;

    public int Height { get; protected set; } = height;

    /// <summary>Four bytes a pixel, red first, rows from the top; empty when only the renderer has them.</summary>
    public byte[] Pixels { get; private set; } = [];

    /// <summary>Goes on beyond its edges; else the edge does.</summary>
    public bool Repeats { get; init; } = true;

    /// <summary>How well it looks from the side: 1 is plain, 16 the best.</summary>
    public int Anisotropy { get; init; } = 4;

    public int Version { get; private set; }

    /// <summary>The renderer's own handle.</summary>
    internal object? Uploaded { get; set; }

    public Texture SetPixels(byte[] rgba)
    {
        if (rgba.Length != Width * Height * 4)
            throw new ArgumentException($"{Name}: {Width} x {Height} pixels need {Width * Height * 4} bytes", nameof(rgba));
        Pixels = rgba;
        Version++;
        return this;
    }

    /// <summary>The renderer has a copy of its own.</summary>
    internal void ReleasePixels() => Pixels = [];
}

/// <summary>A picture that a camera draws into.</summary>
public sealed class RenderTexture(string name, int width, int height) : Texture(name, width, height);
