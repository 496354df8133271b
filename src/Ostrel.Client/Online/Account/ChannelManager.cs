namespace Ostrel.Client.Online;

/// <summary>Where players of this build have their accounts: on a desktop, the machine itself vouches for its player.</summary>
public static class ChannelManager
{
    public const string ChannelCode = "orvanta";

    /// <summary>Ends the player's session and leads back to the login.</summary>
    public static void Logout()
    {
        OnlineManager.CloseConnection();
        StoredLogin.ForgetToken();
        CloseConnection();
    }

    /// <summary>Leads back to the login.</summary>
    public static void CloseConnection()
    {
        Log.Default.Info("Connection Closed");
        // The queue's screen outlives scenes, and would cover the login.
        NotificationCenter.DefaultCenter.Announce(SceneTopics.CloseBattleLoading);
        SceneLoader.LoadScene(SceneLoader.Loading);
    }

    public static string GetChanelInfo(string key) => key == "ChannelId" ? ChannelCode : "";
}
