namespace Ostrel.Client.App;

/// <summary>What differs between builds and machines. The program reads it from its settings file.</summary>
public sealed record GameSettings
{
    public static GameSettings Current { get; set; } = new();

    /// <summary>Where the servers are listed, as "host:port" or "host". Empty until it is known: the login waits for it.</summary>
    public string Gate { get; init; } = "";

    /// <summary>The address below which updates and the notice lie; empty for the gate's own.</summary>
    public string Resources
    {
        get => field.Length > 0 ? field : $"http://{Gate}/resource";
        init;
    } = "";

    /// <summary>The public key, in PEM, that signs the list of updates. Without one nothing is signed.</summary>
    public string UpdateKey { get; init; } = "";

    /// <summary>The public key, in PEM, that signs code which a server sends. Without one no such code ever runs.</summary>
    public string CodeKey { get; init; } = "";

    public bool IsOpenShop { get; init; } = true;

    /// <summary>Models and pictures that updates bring take the place of those that came with the program.</summary>
    public bool UseAssetBundle { get; init; }
}
