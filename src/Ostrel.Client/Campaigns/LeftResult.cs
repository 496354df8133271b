using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Campaigns;

/// <summary>
/// The result of a campaign battle that the server has not answered yet. It is kept on this machine, for when the link stays away until the
/// player has to log in again or closes the game.
/// </summary>
internal static class LeftResult
{
    private static string Key => OwnPreferences.Key("CampaignResult");

    private static Preferences Preferences => Engine.Current.Preferences;

    public static void Keep(CommitCampaignBattleRequest result) => Preferences.Set(Key, Convert.ToBase64String(result.ToBytes()));

    public static void Forget() => Preferences.Delete(Key);

    /// <summary>Null if there is none.</summary>
    public static CommitCampaignBattleRequest? Find()
    {
        try
        {
            return Preferences.GetText(Key) is { Length: > 0 } text
                ? WireMessage.Decode<CommitCampaignBattleRequest>(Convert.FromBase64String(text))
                : null;
        }
        catch (Exception damaged) when (damaged is FormatException or ProtoException)
        {
            Log.Default.Error(damaged);
            Forget();
            return null;
        }
    }
}
