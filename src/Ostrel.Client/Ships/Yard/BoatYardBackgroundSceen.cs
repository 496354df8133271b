using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Shows one ship model at the origin, without a harbour around her.</summary>
[Single]
public sealed class BoatYardBackgroundSceen : Component
{
    private long _currentShipProtoId = -1;
    private Routine? _building;

    public static BoatYardBackgroundSceen? Instance => Engine.Current.Singles.Get<BoatYardBackgroundSceen>();

    public Node? TargetShip { get; private set; }

    /// <summary>The latest request wins. Asking again for the same ship does nothing.</summary>
    public void ShowShipById(long shipProtoId, Action? callback)
    {
        if (shipProtoId == _currentShipProtoId)
            return;
        TargetShip?.Destroy();
        _building?.Stop();
        (_currentShipProtoId, TargetShip) = (shipProtoId, null);
        _building = Run(GameUtil.CreateModelShip(shipProtoId, Place));

        void Place(Node ship, long type)
        {
            ship.SetParent(Node);
            ship.LocalPose = Pose.Identity with { Rotation = Angles.ToRotation(0, 90) };
            TargetShip = ship;
            callback?.Invoke();
        }
    }
}
