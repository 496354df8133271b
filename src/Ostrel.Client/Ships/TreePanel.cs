using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Where the tree of all ships opens the next time. Set it, then change to the tree's menu.</summary>
public static class TreePanel
{
    /// <summary>The key name of a nation; empty for that of the current ship.</summary>
    public static string keyNameNation { get; set; } = "";

    /// <summary>The corner of the tree that is seen first.</summary>
    public static Pivot pivot { get; set; } = Pivot.TopLeft;
}
