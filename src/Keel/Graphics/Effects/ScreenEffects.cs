namespace Keel;

/// <summary>Changes the whole picture of the camera beside it while it is enabled.</summary>
public abstract class ScreenEffect : Component
{
    /// <summary>0 changes nothing, 1 all.</summary>
    public float Strength { get; set; } = 1;
}

public sealed class BlurEffect : ScreenEffect;

/// <summary>Water between the camera and what it sees. It blurs too, but no menu that switches a <see cref="BlurEffect"/> means it.</summary>
public sealed class MurkEffect : ScreenEffect;

public sealed class GreyscaleEffect : ScreenEffect;

/// <summary>Turns the picture black.</summary>
public sealed class FadeEffect : ScreenEffect;

/// <summary>Rays of sunlight between clouds and past masts.</summary>
public sealed class SunRaysEffect : ScreenEffect;
