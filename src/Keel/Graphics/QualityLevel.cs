namespace Keel;

/// <summary>How much the picture may cost.</summary>
public enum QualityLevel
{
    /// <summary>For machines without a graphics card.</summary>
    Low,
    Medium,
    High,
    Best,
}
