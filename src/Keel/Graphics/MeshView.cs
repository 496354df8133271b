namespace Keel;

/// <summary>Draws a mesh at its node.</summary>
public sealed class MeshView : Component
{
    public Mesh? Mesh { get; set; }

    public Material Material { get; set; } = new();
}
