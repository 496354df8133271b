using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The colour of a line of text says whom the news is good for.</summary>
public static class LineColors
{
    /// <summary>The player did it to an enemy.</summary>
    public static readonly Color Dealt = new(1, 0.6666667f, 0);

    /// <summary>An enemy did it.</summary>
    public static readonly Color Taken = new(0.8f, 0.26666668f, 0);

    /// <summary>An ally did it, or trouble is over.</summary>
    public static readonly Color Good = new(42 / 255f, 1, 172 / 255f);

    public static readonly Color FriendlyFire = new(1, 0.6431373f, 0.88235295f);
}
