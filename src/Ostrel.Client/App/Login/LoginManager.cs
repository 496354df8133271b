/*
 * Leads a login through a chain of callbacks, in which each stage starts the next. Login opens the
 * server panel, whose finish callback runs RealLogin; that posts the account, stores the reply
 * through Keep, and goes on to LoginWithRole or straight to LoginWithToken. There the tables are
 * read, the connection is made, and FetchProgress loads campaign battles and season before success
 * is called. The stages share the panel in a field, and the player's id and token through
 * OnlineManager. Progress is reported as 10, 40, 50, 80 and 100.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.Net;
using Orvanta.Common.proto;

namespace Ostrel.Client.App;

/// <summary>
/// Turns an account into a game that can be entered: server choice, login token, role choice, tables, connection, and what
/// the first screens need. One login runs at a time, on the main thread.
/// </summary>
public sealed class LoginManager
{
    /// <summary>
    /// Set by SelectServer, used again for the choice of role, and destroyed by LoginWithToken. The
    /// field isn't cleared then, so a non-null value may be a panel that is gone: ask Exists before
    /// using it.
    /// </summary>
    private ServerSelectionPanel? _selection;

    /// <inheritdoc cref="AccountState.ServerId"/>
    public static string seriverId
    {
        get => AccountState.Current.ServerId;
        set => AccountState.Current.ServerId = value;
    }

    /// <inheritdoc cref="AccountState.Age"/>
    public static string age
    {
        get => AccountState.Current.Age;
        set => AccountState.Current.Age = value;
    }

    /// <inheritdoc cref="AccountState.GameState"/>
    public static string gameState
    {
        get => AccountState.Current.GameState;
        set => AccountState.Current.GameState = value;
    }

    public static LoginManager ShareManager() => Scope.Program.Get<LoginManager>();

    /// <param name="authentication">What the account service asks for, passed on as it is.</param>
    /// <param name="step">Called with the login's progress, in per cent.</param>
    public void Login(
        Account? main,
        Account? udid,
        JsonObject? authentication,
        Action success,
        Action<Error, string?> error,
        Action<int>? step = null
    )
    {
        Log.Default.Info("login...");
        // Nothing is sent yet. The arguments wait in this closure until the panel reports that a
        // server is chosen.
        SelectServer(() => RealLogin(main, udid, authentication, success, error, step));
    }

    public void SelectServer(Action finishSelcet)
    {
        // A panel that is already open is used again, so a repeated call replaces its callback
        // instead of stacking a second panel.
        _selection =
            Engine.Current.Scenes.Find(UiRoot.Name)?.GetBelow<ServerSelectionPanel>()
            ?? UiRoot.Open<ServerSelectionPanel>("ServerSelectionPanel");
        if (_selection is null)
            return;
        _selection.OnSelectServerFinish = finishSelcet;
        LoadingScene.instance?.ShowNotice(ClientConfig.GetValue("system_notify_text") ?? "");
    }

    /// <summary>Asks the account service for a token.</summary>
    public void RealLogin(
        Account? main,
        Account? udid,
        JsonObject? authentication,
        Action success,
        Action<Error, string?> error,
        Action<int>? step = null
    )
    {
        Log.Default.Info("Real login...");
        // These two states end the login before any request is made. The caller's error callback
        // isn't called: the alarm takes over, and its action closes the connection.
        if (gameState is "1" or "2")
        {
            AlarmAndLeave(gameState == "1" ? "LocalizeString317" : "LocalizeString318");
            return;
        }
        string body = LoginRequest.Body(main, udid, authentication).ToJsonString();
        // The indicator also keeps a second click from starting a second login.
        LoadingScreen.Instance.Show(LoadingType.Indicator);
        HTTP.RestGetAsync(response => OnReply(response.Data), OnlineManager.ShareManager().LoginTokenUrl, null, body, "POST");

        // The order of the cases matters: no reply at all, then a refusal, then a reply that Keep
        // accepts. The comparison as text takes both the JSON value true and the string "true"; a
        // missing "success" counts as a refusal. A reply that claims success but lacks a usable
        // token or player id reaches the last case.
        void OnReply(JsonObject? reply)
        {
            LoadingScreen.Instance.Hide();
            if (reply is null)
                Fail(Error.HttpRequestFailed, "E_HTTP_REQUEST_FAILED");
            else if (reply["success"]?.ToString() != "true")
                OnRefused(reply);
            else if (Keep(reply) is { } token)
                OnToken(token, reply["roleList"] as JsonArray);
            else
                Fail(Error.LoginFailed, "E_HTTP_REQUEST_FAILED");
        }

        void OnRefused(JsonObject reply)
        {
            string refusal = reply["error"]?.ToString() ?? "";
            Log.Default.ErrorFormat("HTTP Response, error:{0} detail:{1}", refusal, reply["detail"]);
            if (refusal == Constants.VersionMismatch)
                OfferDownload(reply["downloadurl"]?.ToString() ?? "");
            else
                Fail(Error.LoginFailed, refusal);
        }

        // A "roleList" that is missing or isn't an array arrives here as null, and the login then
        // goes on without a choice of role, as it does for an empty list.
        void OnToken(string token, JsonArray? roles)
        {
            step?.Invoke(10);
            if (RoleList.IsWanted && roles is { Count: > 0 })
                LoginWithRole(token, roles, success, error, step);
            else
                LoginWithToken(token, success, error, step);
        }

        void Fail(Error code, string detail)
        {
            GameManager.ShareManager().RemoveSwallowMask();
            error(code, detail);
        }
    }

    /// <summary>Lets the player choose among the roles of his account.</summary>
    public void LoginWithRole(string loginToken, JsonArray roleList, Action success, Action<Error, string?> error, Action<int>? step = null)
    {
        // Without a standing panel there is nowhere to show the roles, so the login continues with
        // the token alone.
        if (_selection is not { } selection || !selection.Exists())
        {
            LoginWithToken(loginToken, success, error, step);
            return;
        }
        // The callback is in place before the rows are made. It carries only the token received
        // earlier; which role was picked isn't passed through here.
        selection.OnSelectPlayerFinish = () => LoginWithToken(loginToken, success, error, step);
        selection.CreatePlayerList(roleList);
    }

    /// <summary>Reads the game's tables, connects, and fetches what the first screens need.</summary>
    public void LoginWithToken(string loginToken, Action success, Action<Error, string?> error, Action<int>? step = null)
    {
        Log.Default.Info("Login with token...");
        if (_selection.Exists())
            _selection.Node.Destroy();
        // The text names a private method of LoadingScene, which switches that scene to the
        // progress of the tables. Rename the two together.
        Engine.Current.Receivers.Broadcast("ShowLoadingSqliteUI");
        // Runs on the game manager, which outlives the selection panel destroyed above. Connect
        // follows once the tables are read; a failure reaches the caller as RuntimeException with
        // its message.
        GameManager.ShareManager().Run(ItemManager.Init(Connect, failure => error(Error.RuntimeException, failure.Message)));

        void Connect()
        {
            OnlineManager.ShareManager().LoginToken = loginToken;
            step?.Invoke(40);
            OnlineManager.ServiceConnection.EnsureConnected(OnConnected, Failed);
        }

        void OnConnected()
        {
            step?.Invoke(50);
            FetchProgress(success, Failed, step);
        }

        // A detail that isn't a string becomes null, for which ChannelLogin's failure handler
        // shows "NetworkNotConnected".
        void Failed(Error code, object? detail) => error(code, detail as string);
    }

    /// <summary>
    /// The two requests run one after the other, and the season is asked for only when the battles
    /// have arrived. The player id must have been stored by Keep before this.
    /// </summary>
    private static void FetchProgress(Action success, Action<Error, object?> error, Action<int>? step)
    {
        Commands.Campaign.GetCampaignBattles.Read(OnlineManager.ShareManager().PlayerId, OnBattles, error);

        void OnBattles(PlayerCampaignBattles battles)
        {
            step?.Invoke(80);
            UserData.Instance.CampaignBattles = battles;
            UserData.Instance.GetSeason(_ => OnSeason(), error);
        }

        void OnSeason()
        {
            GameManager.ShareManager().RemoveSwallowMask();
            step?.Invoke(100);
            success();
        }
    }

    /// <summary>Keeps the reply of the account service and returns the token; null if it lacks what a login needs.</summary>
    private static string? Keep(JsonObject reply)
    {
        if (reply["token"]?.ToString() is not { Length: > 0 } token)
            return null;
        string player = reply["player"]?.ToString() ?? "";
        // Both checks come before anything is stored, so a rejected reply leaves the earlier
        // login's values alone. "1042" gives the id 1042, while "10x" or a missing player, read as
        // "", gives null.
        if (!long.TryParse(player, CultureInfo.InvariantCulture, out long playerId))
            return null;

        // The server id and the payment address are replaced only if the reply has them; a missing
        // "udid" is stored as empty text.
        if (reply["serverId"] is { } serverId)
            seriverId = serverId.ToString();
        Preferences preferences = Engine.Current.Preferences;
        if (reply["paymentCallBackUrl"] is { } payments)
            preferences.Set("payCallBackUrl", payments.ToString());
        preferences.Set("udid", reply["udid"]?.ToString() ?? "");
        StoredLogin.Token = token;
        var online = OnlineManager.ShareManager();
        online.PlayerId = playerId;
        online.ovUserId = reply["ovUserId"]?.ToString() ?? player;
        return token;
    }

    /// <summary>
    /// Ends the login without calling the error callback; the alarm's action opens the download and
    /// closes the connection.
    /// </summary>
    private static void OfferDownload(string address)
    {
        GameManager.ShareManager().RemoveSwallowMask();
        GameUtil.Alarm(
            Constants.VersionMismatch,
            () =>
            {
                Engine.Current.Browser.Open(address);
                // Another server may still take this version.
                ChannelManager.CloseConnection();
            },
            noCloseBg: true
        );
    }

    private static void AlarmAndLeave([NameOf("text")] string text) =>
        GameUtil.Alarm(text, ChannelManager.CloseConnection, noCloseBg: true);

    /// <param name="Source">Code of the service that vouches for it.</param>
    public sealed record Account(string Domain, string Name, string Source);
}
