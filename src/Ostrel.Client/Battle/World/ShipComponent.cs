namespace Ostrel.Client.Battle;

/// <summary>Who steers a ship and fires her weapons on this client.</summary>
public enum ShipDriver
{
    /// <summary>Another client: the ship follows its reports.</summary>
    Remote,
    Player,
    Robot,
}

/// <summary>
/// A component on a ship or below it. These methods are called by name: <c>OnShipPropertyChanged</c> (also once when the data has loaded),
/// <c>OnShipVisible(bool)</c>, <c>SetPatternOnShip(ShipPattern)</c>, <c>OnShipSink</c>, and <c>OnRejoined</c> when the server has told how
/// the ship was left: what was reported over a lost link it may not know.
/// </summary>
public abstract class ShipComponent : HWBehaviour
{
    public GameShip Ship => field ??= Node.GetAbove<GameShip>() ?? throw new InvalidOperationException($"game ship not found! {Node}");
}

/// <summary>A component on a ship's root that is enabled only while one kind of driver has her, and never on a wreck.</summary>
public abstract class ShipControl : ShipComponent
{
    protected ShipControl(ShipDriver driver) => (Driver, Enabled) = (driver, false);

    public ShipDriver Driver { get; }
}
