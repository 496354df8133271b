namespace Orvanta.Common.Battle;

/// <summary>
/// The numbers of one effect; what they mean is up to its type. Mostly <c>X</c> and <c>Y</c> are chances or limits, <c>S</c> says who
/// receives, <c>Z</c> is the size of a change and <c>Buff</c> the status to give.
/// </summary>
public sealed record BuffParams(long X = 0, long Y = 0, long S = 0)
{
    public ValueInfo Z { get; init; } = ValueInfo.Numerical(0);

    public IReadOnlyList<double> Buff { get; init; } = [];

    public override string ToString() => $"[x={X},Y={Y}，z={Z.Type},{Z.Value}, S={S}";
}
