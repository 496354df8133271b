using Keel;

namespace Ostrel.Client.App;

/// <summary>The server that the player last chose from the list.</summary>
internal static class LastServer
{
    private const string IdKey = "LastServerId",
        TagKey = "LastServerTag",
        NameKey = "LastServerName";

    private static Preferences Stored => Engine.Current.Preferences;

    public static void Keep(OnlineManager.Server server)
    {
        Stored.Set(IdKey, server.ServerId);
        Stored.Set(TagKey, server.Tag);
        Stored.Set(NameKey, server.Name);
    }

    /// <summary>Makes it the server in use, if the list still has it.</summary>
    public static void Restore()
    {
        string id = Stored.GetText(IdKey);
        if (id.Length == 0 || Stored.GetText(TagKey).Length == 0)
            return;
        var online = OnlineManager.ShareManager();
        if (online.UsableServers.Find(server => server.ServerId == id) is { } last)
            online.Use(last);
    }
}
