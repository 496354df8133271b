using System.Diagnostics.CodeAnalysis;
using Keel;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <remarks>Connects when a call needs it, and takes the player's state from the login.</remarks>
public sealed partial class OnlineManager
{
    private readonly SceneServiceDispatcher _dispatcher = new(Service.CommonService, new PushReceivers());
    private ConnectToken? _connectToken;
    private bool _isCatchingUp,
        _repeatsReplies;

    /// <summary>The try to connect that is under way, from the request for its token on.</summary>
    private CancellationTokenSource? _attempt;

    [AllowNull]
    public ServiceConnectionProxy ServiceClientConnection
    {
        get => field ??= new ServiceConnectionProxy(Connect, new ServiceCallScreen());
        set;
    }

    /// <summary>
    /// Holds while all hear that the link is back: the server was restarted meanwhile, and has lost what it does not save, such as teams.
    /// </summary>
    public bool HasServerForgotten => _repeatsReplies && !ServiceClientConnection.RepeatsCalls;

    public static void CloseConnection()
    {
        if (s_shared.Value is not { } online)
            return;
        UnseenGains.Remember(online.ServiceClientConnection.Awaited);
        online.LoginSuccess = false;
        online._attempt?.Cancel();
        online.ServiceClientConnection.Closed();
        online.StopReconnecting();
        online._isCatchingUp = false;
    }

    /// <summary>Drops the connection and whatever waits for one: the server is about to go.</summary>
    public void ResetServiceClient()
    {
        ServiceClientConnection.Closed();
        ServiceClientConnection = null;
    }

    /// <summary>Loads the fleet of that id into the player's state.</summary>
    public static void InitFleet(long fleetId, Action? action = null) =>
        ServiceConnection.RequestAsync(
            Commands.Fleet.GetInfo,
            fleetId,
            fleet =>
            {
                UserData.Instance.FleetInfo = fleet.Prepare();
                action?.Invoke();
            }
        );

    private void Connect(Action<ServiceConnection?, Error, object?> gotConnection)
    {
        Log.Default.Info("create client connection...");
        CancellationToken givenUp = (_attempt = new CancellationTokenSource()).Token;
        GetConnectToken(
            "service",
            (token, failure, what) =>
            {
                if (givenUp.IsCancellationRequested)
                    return;
                if (token is null)
                {
                    gotConnection(null, failure, what);
                    return;
                }
                PlayerId = token.PlayerId;
                Log.Default.InfoFormat("got connect token {0}", token);
                new ConnectAttempt(
                    _dispatcher,
                    token,
                    UserData.Instance.Info is not null,
                    ServiceClientConnection.LostCalls,
                    Accept,
                    SetClock,
                    (connection, error, detail) =>
                    {
                        gotConnection(connection, error, detail);
                        if (connection is not null)
                            OnServiceConnect();
                    }
                ).Start(OnLost, givenUp);
            }
        );
    }

    /// <summary>
    /// The server has refused what a screen offered, or a day has begun, so what the player sees is out of date. In port everything about him is asked anew, as
    /// after a lost link.
    /// </summary>
    public void CatchUp()
    {
        if (_connectToken is null || _isCatchingUp || SceneLoader.loadedSceneName is not (SceneLoader.Main or SceneLoader.Campaign))
            return;
        _isCatchingUp = true;
        ServiceClientConnection.RequestAsync(
            Commands.Player.RecheckSession,
            new RecheckSessionRequest { Token = _connectToken.Token, Udid = DeviceLogin.GetUUID() },
            reply =>
            {
                _isCatchingUp = false;
                if (reply.Success && Accept(reply))
                    Engine.Current.Receivers.Broadcast("OnServiceConnect");
            },
            (code, what) =>
            {
                _isCatchingUp = false;
                LogFailure(code, what);
            }
        );
    }

    private bool Accept(object answer)
    {
        long vipLevel = UserData.Instance.GetCurrentPlayerVipLevel();
        switch (answer)
        {
            case PlayerAuthResponse { Success: true } login:
                LoginSuccess = IsReadable(() => Fill(login));
                ServiceClientConnection.RepeatsCalls = _repeatsReplies = login.RepeatsReplies;
                if (!LoginSuccess)
                    UserData.Clear();
                return LoginSuccess;
            case RecheckSessionResponse { Success: true } back when IsReadable(() => Refresh(back)):
                ServiceClientConnection.RepeatsCalls = back.State?.RepeatsReplies == true;
                TellScreens(UserData.Instance.GetCurrentPlayerVipLevel() > vipLevel);
                foreach (Feature feature in Feature.All)
                    feature.OnConnected();
                return true;
            case RecheckSessionResponse { Error: Constants.LoginExpiredToken }:
                // The next try to connect gets a new one.
                _connectToken = null;
                return false;
            case RecheckSessionResponse:
                TryLogin();
                return false;
            default:
                return false;
        }
    }

    private static void Fill(PlayerAuthResponse login)
    {
        SystemConfigManager.Instance.Config = Protobuf.Deserialize<SystemConfig>(login.SystemConfig);
        UserData.Instance.Fill(login);
        UnseenGains.Instance.Compare();
    }

    private void Refresh(RecheckSessionResponse back)
    {
        // A server that was restarted will not answer what it was asked before.
        if (back.State?.RepeatsReplies != true)
            UnseenGains.Remember(ServiceClientConnection.Awaited);
        if (back.State is { } state)
            SystemConfigManager.Instance.Config = Protobuf.Deserialize<SystemConfig>(state.SystemConfig);
        UserData.Instance.Refresh(back);
        UnseenGains.Instance.Compare();
    }

    private static bool IsReadable(Action take)
    {
        try
        {
            take();
            return true;
        }
        catch (ProtoException unreadable)
        {
            Log.Default.Error(unreadable);
            return false;
        }
    }

    /// <summary>Anything about the player may have changed while the link was down.</summary>
    private static void TellScreens(bool hasVipRisen)
    {
        NotificationCenter news = NotificationCenter.DefaultCenter;
        news.Announce(PlayerTopics.InfoChanged);
        news.Announce(PlayerTopics.ExperienceChanged);
        news.Announce(PlayerTopics.AccessoriesChanged);
        news.Announce(PlayerTopics.SailorsChanged);
        news.Announce(PlayerTopics.AchievementsChanged);
        if (hasVipRisen)
            news.Announce(PlayerTopics.VipLevelRose);
        news.Announce(PlayerTopics.VipChanged);
        news.Announce(PlayerTopics.BattleBoxesChanged);
    }

    /// <summary>The calls that waited go out now.</summary>
    private void OnServiceConnect()
    {
        Log.Default.Info("Connect to server success.");
        StopReconnecting();
        Engine.Current.Receivers.Broadcast("OnServiceConnect");
        ServiceClientConnection.ProcessWaitForRequests();
        // A server that was restarted did not know what it had done before, but knows from now on.
        ServiceClientConnection.RepeatsCalls = _repeatsReplies;
    }
}
