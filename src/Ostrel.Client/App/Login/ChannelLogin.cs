namespace Ostrel.Client.App;

/// <summary>The login of this build's channel.</summary>
public static class ChannelLogin
{
    extension(ChannelManager)
    {
        /// <summary>Logs the player in and enters the game. He is asked for nothing but the server.</summary>
        public static void Login() =>
            LoginManager
                .ShareManager()
                .Login(
                    null,
                    new LoginManager.Account("udid", DeviceLogin.GetUUID(), ChannelManager.ChannelCode),
                    null,
                    GameManager.ShareManager().StartGame,
                    ShowFailure
                );
    }

    private static void ShowFailure(Orvanta.Common.Net.Error error, string? detail)
    {
        Log.Default.ErrorFormat("login failed {0} {1}", error, detail);
        OnlineManager.CloseConnection();
        UserData.Clear();
        GameUtil.Alarm(string.IsNullOrEmpty(detail) ? "NetworkNotConnected" : detail, ChannelManager.CloseConnection, noCloseBg: true);
    }
}
