namespace Keel;

public enum LightKind
{
    /// <summary>Shines everywhere along its node's direction, and colours the sky and the sea.</summary>
    Sun,

    /// <summary>Shines from its node into all directions.</summary>
    Point,
}

public sealed class Light : Component, IListed
{
    public LightKind Kind { get; set; } = LightKind.Sun;

    /// <summary>The sun's own colour: what the air takes from it on its way is added to that.</summary>
    public Color Color { get; set; } = Color.White;

    public float Intensity { get; set; } = 1;

    /// <summary>How far a point light reaches.</summary>
    public float Range { get; set; } = 20;

    /// <summary>How dark the sun's shadows are: 0 for none.</summary>
    public float Shadows { get; set; } = 1;

    int IListed.ListedAt { get; set; }

    protected override void OnShown() => Engine.Graphics.Lights.Add(this);

    protected override void OnHidden() => Engine.Graphics.Lights.Remove(this);
}
