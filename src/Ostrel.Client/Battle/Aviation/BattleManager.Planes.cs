/*
 * Registers the battle's squadrons by id. A plane is stored before PlaneAdded is raised, so
 * listeners can already look it up.
 */
using Keel;

namespace Ostrel.Client.Battle;

public sealed partial class BattleManager
{
    private readonly Dictionary<long, GamePlane> _planes = [];

    public Signal<GamePlane> PlaneAdded { get; } = new();

    public void AddGamePlane(GamePlane plane)
    {
        _planes[plane.PlaneId] = plane;
        PlaneAdded.Raise(plane);
    }

    public GamePlane? GetGamePlane(long planeId) => _planes.GetValueOrDefault(planeId);

    /// <summary>By id, until their carrier's wreck is gone. Do not change the map.</summary>
    public Dictionary<long, GamePlane> GetAllGamePlanes() => _planes;

    internal void RemoveGamePlane(GamePlane plane)
    {
        // Removes only the registered instance: a plane whose id has since been taken by another
        // leaves that one in place.
        if (GetGamePlane(plane.PlaneId) == plane)
            _planes.Remove(plane.PlaneId);
    }
}
