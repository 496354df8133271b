using System.Numerics;

namespace Ostrel.Client.Battle;

/// <summary>How a map is won by holding circles.</summary>
public sealed class CaptureInfo
{
    /// <summary>The score that wins.</summary>
    public int TotalScore { get; set; }

    public int InitScore { get; set; }

    public List<CaptureArea> CaptureAreaList { get; } = [];
}

/// <summary>A circle that a side holds to gain score.</summary>
public sealed class CaptureArea
{
    public int Number { get; init; }

    public Vector3 Position { get; init; }

    public float Radius { get; init; }

    /// <summary>It can be captured only once.</summary>
    public bool IsDisposable { get; init; }

    public string InitOwner { get; init; } = "";

    /// <summary>The score that it gives with each tick.</summary>
    public List<int> IncrementPoints { get; init; } = [];

    /// <summary>The capture points that it takes.</summary>
    public int TotalPoint { get; init; }

    /// <summary>The score for taking it.</summary>
    public int CapturingScore { get; init; }

    /// <summary>0 while nobody holds it.</summary>
    public long OwnerAlliance { get; set; }

    /// <summary>0 while nobody is taking it.</summary>
    public long CapturingAlliance { get; set; }
}
