namespace Ostrel.Client.Battle;

/// <remarks>
/// Who keeps the ship from moving or firing. Scripts, films, damage and the end of a battle overlap, so each holds her in its own name,
/// and she is free when nobody does.
/// </remarks>
public sealed partial class GameShip
{
    private readonly HashSet<object> _moveHolders = [],
        _fireHolders = [];

    /// <summary>Rudder and throttle are ignored. Before the fight opens that holds for all ships.</summary>
    public bool stopMove => isSunk || !Battle.GamePrepareFinished || _moveHolders.Count > 0;

    public bool stopFire => isSunk || _fireHolders.Count > 0;

    public void HoldMove(object holder, bool isHeld = true) => Hold(_moveHolders, holder, isHeld);

    public void HoldFire(object holder, bool isHeld = true) => Hold(_fireHolders, holder, isHeld);

    private static void Hold(HashSet<object> holders, object holder, bool isHeld)
    {
        if (isHeld)
            holders.Add(holder);
        else
            holders.Remove(holder);
    }
}
