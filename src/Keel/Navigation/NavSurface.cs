namespace Keel;

/// <summary>Gives the agents of a scene their meshes.</summary>
[Single(NewestWins = true)]
public sealed class NavSurface : Component
{
    /// <summary>The mesh for an agent of a radius.</summary>
    public Func<float, NavMesh>? MeshFor { get; set; }
}
