namespace Ostrel.Client.Platform;

/// <summary>What players quote when they ask for help.</summary>
public static class BuildVersion
{
    /// <summary>The program's version, and the protocol's in brackets.</summary>
    public static string Text => $"{typeof(BuildVersion).Assembly.GetName().Version?.ToString(3)}({GameConstants.ProtocolVersion})";

    /// <summary>The same after the channel.</summary>
    public static string Line => $"{GameConstants.Channel} {Text}";
}
