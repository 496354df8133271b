namespace Keel;

/// <summary>Marks a hull for the sea: foam along its sides, a bow wave and a wake behind it.</summary>
public sealed class Wake : Component, IListed
{
    /// <summary>At the waterline, in units of the scene.</summary>
    public float Length { get; set; } = 30;

    public float Beam { get; set; } = 4;

    int IListed.ListedAt { get; set; }

    protected override void OnShown() => Engine.Graphics.Wakes.Add(this);

    protected override void OnHidden() => Engine.Graphics.Wakes.Remove(this);
}
