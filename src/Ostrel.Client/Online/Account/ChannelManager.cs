using System.Text.Json.Nodes;
using Ostrel.Client.App;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Online;

/// <summary>Where players of this build have their accounts: on a desktop, the machine itself vouches for its player.</summary>
public static class ChannelManager
{
    private const string ChannelCode = "orvanta";

    /// <summary>The store whose goods are offered for real money.</summary>
    public static long marketChannelId => ShopGoodManager.GetMarketChannelId("AndroidStoreCN");

    /// <summary>Logs the player in and enters the game. He is asked for nothing but the server.</summary>
    public static void Login() =>
        LoginManager
            .ShareManager()
            .Login(
                null,
                new LoginManager.Account("udid", DeviceLogin.GetUUID(), ChannelCode),
                null,
                GameManager.ShareManager().StartGame,
                ShowFailure
            );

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
        SceneLoader.LoadScene(SceneLoader.Loading);
    }

    /// <summary>A desktop has no store behind it: orders are paid with play money, where the server takes that.</summary>
    public static void Pay(JsonObject order) => GameUtil.OVTestPay(order);

    public static string GetChanelInfo(string key) => key == "ChannelId" ? ChannelCode : "";

    private static void ShowFailure(Orvanta.Common.Net.Error error, string? detail)
    {
        Log.Default.ErrorFormat("login failed {0} {1}", error, detail);
        OnlineManager.CloseConnection();
        UserData.Clear();
        GameUtil.Alarm(string.IsNullOrEmpty(detail) ? "NetworkNotConnected" : detail, CloseConnection, noCloseBg: true);
    }
}
