using Keel;

namespace Ostrel.Client.App;

/// <summary>The name by which this machine's player is known: drawn once, and kept with his preferences.</summary>
public static class DeviceLogin
{
    private const string Key = "deviceId";

    public static string GetUUID()
    {
        Preferences preferences = Engine.Current.Preferences;
        if (!preferences.Has(Key)) preferences.Set(Key, Guid.NewGuid().ToString("N"));
        return preferences.GetText(Key);
    }
}
