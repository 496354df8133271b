/*
 * Names the notifications about ships, so that sender and listener share one constant.
 * ServicePushHandlers posts Changed with a list of ship types, but ExperienceChanged and
 * SuppliesChanged without arguments.
 */
namespace Ostrel.Client.Data;

/// <summary>Changes of the player's ships, and requests to the screens that show them.</summary>
public static class ShipTopics
{
    /// <summary>
    /// A const is compiled into each assembly that uses it, so those need a rebuild when a value
    /// changes.
    /// </summary>
    public const string Changed = "ShipChangeNotify";
    public const string ExperienceChanged = "PlayerShipExpChange";
    public const string BecameElite = "ShipEliteAdd";
    public const string AccessoryChanged = "OnShipInuseAccessoryChanged";
    public const string SuppliesChanged = "OnSendRefreshSupply";
    public const string BerthsChanged = "RefreshSeatCount";
    public const string PatternChanged = "RefreshPattern";
    public const string Preview = "PreviewShip";
    public const string LookAtComponent = "ChangeLookAtShipComponentNotify";
    public const string SelectNation = "SelectFouceNation";
    public const string RefreshRefit = "RefreshRefitPanel";
}
