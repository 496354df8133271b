using Keel;

namespace Ostrel.Client.Online;

/// <summary>The name by which this machine's player is known: drawn once, and kept with his preferences.</summary>
/// <remarks>It is all that leads to his account, so a file of its own has it too, for when the preferences are damaged.</remarks>
public static class DeviceLogin
{
    private const string Key = "deviceId";

    public static string GetUUID()
    {
        Preferences preferences = Engine.Current.Preferences;
        if (!preferences.Has(Key))
            preferences.Set(Key, Convert.ToHexStringLower(SecretFile.ReadOrMake("device.id", size: 16)));
        return preferences.GetText(Key);
    }
}
