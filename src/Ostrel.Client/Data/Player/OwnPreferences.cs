using Keel;

namespace Ostrel.Client.Data;

/// <summary>
/// What this machine keeps for one player, such as which news he has seen. Players who share it, and one player's accounts on several
/// servers, each have their own: the keys begin with the account.
/// </summary>
public static class OwnPreferences
{
    /// <summary>
    /// Accounts of different servers can have the same id, but not the same beginning too. The first that comes has the keys with the id alone,
    /// as all had in earlier versions.
    /// </summary>
    public static string Account
    {
        get
        {
            if (UserData.Instance.Info is not { } player)
                return "";
            Preferences preferences = Engine.Current.Preferences;
            string first = $"{player.Id}CreatedAt";
            if (!preferences.Has(first))
                preferences.Set(first, player.CreatedAt);
            return preferences.GetWhole(first) == player.CreatedAt ? $"{player.Id}" : $"{player.Id}@{player.CreatedAt}";
        }
    }

    private static string Today => $"{OnlineManager.ServerNow:yyyyMMdd}";

    public static string Key(string name) => Account + name;

    /// <summary>By the server's calendar.</summary>
    public static bool WasSeenToday(string name) => Engine.Current.Preferences.GetText(Key(name)) == Today;

    public static void NoteSeenToday(string name) => Engine.Current.Preferences.Set(Key(name), Today);
}
