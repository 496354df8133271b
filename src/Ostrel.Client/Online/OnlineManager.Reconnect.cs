using Keel;
using Orvanta.Common.Net.Service;

namespace Ostrel.Client.Online;

/// <remarks>Restores a lost connection, or sends the player back to the login.</remarks>
public sealed partial class OnlineManager
{
    private const long MaxTryReconnectMilSeconds = 40_000;
    private const long RetryMilliseconds = 2000;

    /// <summary>Key of the timer of the next try; 0 for none.</summary>
    private long _retry;

    /// <summary>When the connection was lost, by the machine's clock: the server's stands still in a paused battle.</summary>
    private long _lostAt;

    private bool IsReconnecting => _retry != 0;

    /// <summary>Gives the login up and asks the player to log in again.</summary>
    public void TryLogin()
    {
        CloseConnection();
        SessionHandlers.TellEnd("ServiceNdeeRelogin", ChannelManager.CloseConnection);
        Log.Default.Error("TryLogin service");
    }

    /// <summary>Nobody could connect while the machine slept, so that time does not count.</summary>
    public void OnSlept(TimeSpan length) => _lostAt += (long)length.TotalMilliseconds;

    private void OnLost(ServiceConnection lost)
    {
        ServiceConnectionProxy proxy = ServiceClientConnection;
        if (proxy.Connection is { } newer && newer != lost)
            return;
        // Calls that wait go out when the connection is back.
        proxy.ResetConnection();
        if (!LoginSuccess || IsReconnecting)
            return;
        Log.Default.Info("Disconnect server!");
        Engine.Current.Receivers.Broadcast("OnServiceDisconnect");
        _lostAt = Util.Clock.UnixNow;
        Reconnect();
    }

    private void Reconnect()
    {
        _retry = 0;
        ServiceConnectionProxy proxy = ServiceClientConnection;
        if (proxy.IsConnected)
            return;
        if (!proxy.IsConnecting)
            proxy.GetConnection(static (_, _, _) => { });

        // A scheduled battle may be returned to until it is over.
        long battleEnd = BattleData?.GameGo?.Channel?.Schedule?.EndAt ?? 0;
        long lostFor = Util.Clock.UnixNow - _lostAt;
        if (lostFor >= MaxTryReconnectMilSeconds && ServerNowTimestamp >= battleEnd + RetryMilliseconds)
        {
            TryLogin();
            return;
        }
        Log.Default.ErrorFormat("reconnect servie {0}s!!", lostFor / 1000);
        _retry = Timeout.Lasting.Add(RetryMilliseconds, Reconnect);
    }

    private void StopReconnecting()
    {
        if (_retry != 0)
            Timeout.Lasting.Remove(_retry);
        _retry = 0;
    }
}
