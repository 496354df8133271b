using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Client.Platform;

/// <summary>What differs between builds and machines. The program reads it from its settings file.</summary>
public sealed record GameSettings
{
    public static GameSettings Current
    {
        get => Scope.Program.Get<GameSettings>();
        set => Scope.Program.Set(value);
    }

    /// <summary>Where the servers are listed, as "host:port" or a whole address. Empty until it is known: the login waits for it.</summary>
    public string Gate { get; init; } = "";

    /// <summary>The program has started the server of <see cref="Gate"/> itself.</summary>
    [JsonIgnore]
    public bool HasOwnServer { get; init; }

    /// <summary>For servers that have moved: the current host, and the one under which the player made his account there.</summary>
    public Dictionary<string, string> MovedServers { get; init; } = [];

    /// <summary>Identifies this kind of build to the gate and the update server.</summary>
    public string ServerTag { get; init; } = GameConstants.Channel;

    /// <summary>The address below which updates and the notice lie; empty for the gate's own.</summary>
    public string Resources
    {
        get => field.Length > 0 ? field : Origin(Gate) + "/resource";
        init;
    } = "";

    /// <summary>The public key, in PEM, that signs the list of updates. Without one nothing is signed.</summary>
    public string UpdateKey { get; init; } = "";

    /// <summary>The public key, in PEM, that signs code which a server sends. Without one no such code ever runs.</summary>
    public string CodeKey { get; init; } = "";

    /// <summary>The web service for the dots of the hub's web pages; {3} in it is "-stage" on test servers. Empty for none.</summary>
    public string WebActivities { get; init; } = "";

    /// <summary>The web service that checks chat lines for forbidden words before they are sent, and its key. Empty for none.</summary>
    public string WordFilter { get; init; } = "";

    public string WordFilterKey { get; init; } = "";

    /// <summary>The web service that takes complaints. Empty for none.</summary>
    public string Complaints { get; init; } = "";

    /// <summary>The code by which that service knows this game.</summary>
    public string ComplaintsGame { get; init; } = "";

    public bool IsOpenShop { get; init; } = true;

    /// <summary>Models and pictures that updates bring take the place of those that came with the program.</summary>
    public bool UseAssetBundle { get; init; }

    public string OstRelSqliteKey { get; init; } = "";

    public PushKeys Push { get; init; } = new();

    /// <summary>The settings of a file; without one, all stand as they are.</summary>
    /// <exception cref="JsonException">The file is damaged, or names a setting that there is not.</exception>
    public static GameSettings Read(string file) =>
        !File.Exists(file)
            ? new GameSettings()
            : JsonSerializer.Deserialize<GameSettings>(
                File.ReadAllText(file),
                new JsonSerializerOptions(JsonSerializerOptions.Strict) { ReadCommentHandling = JsonCommentHandling.Skip }
            ) ?? throw new JsonException("there are no settings in it");

    /// <summary>A host uses plain http unless its address says otherwise.</summary>
    public static string Origin(string host) => host.Contains("://") ? host.TrimEnd('/') : "http://" + host;

    /// <summary>How an edition is known to the services that bring notifications to devices.</summary>
    public sealed record PushKeys(string FirstAppKey = "", string SecondAppId = "", string SecondAppKey = "", string SecondAppSecret = "");
}
