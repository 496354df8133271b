namespace Keel;

/// <summary>Draws a mesh at its node.</summary>
public sealed class MeshView : Drawable
{
    public Mesh? Mesh { get; set; }

    internal override Mesh? MeshToDraw => Mesh;
}
