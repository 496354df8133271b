using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Where the tree of all ships opens the next time. Set it, then change to the tree's menu.</summary>
public static class TreePanel
{
    private static readonly LoginValue<string> s_keyNameNation = new("");
    private static readonly LoginValue<Pivot> s_pivot = new(Pivot.TopLeft);

    /// <summary>The key name of a nation; empty for that of the current ship.</summary>
    public static string keyNameNation
    {
        get => s_keyNameNation.Value;
        set => s_keyNameNation.Value = value;
    }

    /// <summary>The corner of the tree that is seen first.</summary>
    public static Pivot pivot
    {
        get => s_pivot.Value;
        set => s_pivot.Value = value;
    }
}
