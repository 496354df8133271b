using System.Security.Cryptography;
using System.Text;
using Keel;

namespace Ostrel.Client.Online;

/// <summary>
/// The secret name by which this machine's player is known. Each server gets a different one, so that the operator of one
/// cannot log in as the player on another.
/// </summary>
/// <remarks>It is all that leads to his accounts, so files of their own hold it, for when the preferences are damaged.</remarks>
public static class DeviceLogin
{
    private const string Key = "deviceId";
    private const string EarlierHostKey = "deviceIdHost";

    /// <summary>The name for the server that the settings point to.</summary>
    public static string GetUUID()
    {
        Preferences preferences = Engine.Current.Preferences;
        GameSettings settings = GameSettings.Current;
        string earlierHost = EarlierHost(preferences);
        // The host is the one that the player named, never one that a server claims to be.
        if (!Uri.TryCreate(GameSettings.Origin(settings.Gate), UriKind.Absolute, out Uri? gate) || gate.IsLoopback)
            return LocalName(preferences);
        string host = settings.MovedServers.GetValueOrDefault(gate.Host, gate.Host).ToLowerInvariant();
        if (host == earlierHost)
            return LocalName(preferences);
        // The key is never sent. The local name would not do as one: some servers know it.
        byte[] key = SecretFile.ReadOrMake("servers.key", size: 32);
        return Convert.ToHexStringLower(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(host)), 0, 16);
    }

    /// <summary>The name for servers on this machine.</summary>
    private static string LocalName(Preferences preferences)
    {
        if (preferences.GetText(Key).Length == 0)
            preferences.Set(Key, Convert.ToHexStringLower(SecretFile.ReadOrMake("device.id", size: 16)));
        return preferences.GetText(Key);
    }

    /// <summary>
    /// Earlier versions sent the local name to every server. The one they last logged in to left its address for payments,
    /// and keeps getting that name, so that the account there is not lost.
    /// </summary>
    private static string EarlierHost(Preferences preferences)
    {
        if (!preferences.Has(EarlierHostKey))
            preferences.Set(
                EarlierHostKey,
                Uri.TryCreate(preferences.GetText("payCallBackUrl"), UriKind.Absolute, out Uri? last) ? last.Host : ""
            );
        return preferences.GetText(EarlierHostKey);
    }
}
