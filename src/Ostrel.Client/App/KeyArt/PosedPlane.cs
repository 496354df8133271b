using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.App;

/// <summary>A plane in a piece of key art.</summary>
public sealed class PosedPlane : Component
{
    public string Nation = "US";
    public PlaneKind Kind;

    protected override void OnStarted() =>
        Node.Add<MeshView>(view => (view.Mesh, view.Material) = (Shipyard.Of(Engine).Plane(Nation, Kind)[0], ShipSkin.Plain));
}
