namespace Keel.Desktop;

public sealed record WindowOptions
{
    public string Title { get; init; } = "";

    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    /// <summary>The name of a sprite.</summary>
    public string Icon { get; init; } = "";

    /// <summary>False draws without showing: for pictures and tests.</summary>
    public bool Visible { get; init; } = true;

    /// <summary>Frames are capped because some of the game's rules ease once a frame. 0 draws as fast as it can.</summary>
    public int FramesPerSecond { get; init; } = 60;
}
