namespace Ostrel.Client.Battle;

public static class SniperTopics
{
    /// <summary>The sniper view is about to open.</summary>
    public const string BeforeOpen = "ActionBeforeSniperOpen";

    /// <summary>With a bool: the sniper view has opened, or closed.</summary>
    public const string ModeChanged = "SniperModeChanged";

    /// <summary>Closes the sniper view if it is open.</summary>
    public const string Close = "CloseSniper";
}
