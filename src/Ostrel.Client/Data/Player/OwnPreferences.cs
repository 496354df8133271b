using Keel;

namespace Ostrel.Client.Data;

/// <summary>Players who share a machine each have their own preferences: the keys begin with the player's id.</summary>
public static class OwnPreferences
{
    private static string Today => $"{OnlineManager.ServerNow:yyyyMMdd}";

    public static string Key(string name) => $"{UserData.Instance.Info?.Id}{name}";

    /// <summary>By the server's calendar.</summary>
    public static bool WasSeenToday(string name) => Engine.Current.Preferences.GetText(Key(name)) == Today;

    public static void NoteSeenToday(string name) => Engine.Current.Preferences.Set(Key(name), Today);
}
