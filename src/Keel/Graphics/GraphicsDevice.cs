namespace Keel;

/// <summary>What is known of the machine that draws.</summary>
/// <param name="FillRate">Millions of pixels a second; below 0 when it isn't known.</param>
/// <param name="ShaderLevel">Ten times the version of its shading language.</param>
/// <param name="Memory">In megabytes.</param>
/// <param name="Processors">Cores of the main processor.</param>
public sealed record GraphicsDevice(int FillRate, int ShaderLevel, int Memory, int Processors)
{
    /// <summary>An ordinary card. Drivers report neither speed nor memory, but all that open a window have this much.</summary>
    public static GraphicsDevice Card { get; } = new(FillRate: -1, ShaderLevel: 33, Memory: 1024, Environment.ProcessorCount);

    /// <summary>The main processor draws.</summary>
    public static GraphicsDevice Software { get; } = Card with { FillRate = 100 };
}
