using System.Net;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <summary>One attempt to connect: link, login, and the server's time. It ends at once when the link breaks.</summary>
/// <param name="isReturn">The player comes back into a session that the server still has.</param>
/// <param name="lostCalls">Ids of the calls that will then be repeated.</param>
/// <param name="accept">Handles the server's reply to the login and returns whether the player is logged in.</param>
/// <param name="done">Called once, on the main thread.</param>
internal sealed class ConnectAttempt(
    ServiceDispatcher dispatcher,
    ConnectToken token,
    bool isReturn,
    IEnumerable<long> lostCalls,
    Func<object, bool> accept,
    Action<ServerTimestamp, long> setClock,
    Action<ServiceConnection?, Error, object?> done
)
{
    private bool _isOver;

    /// <param name="lost">Called when the link breaks later.</param>
    /// <param name="givenUp">Closes the link without any callback: it must not get in the way of the next login.</param>
    public void Start(Action<ServiceConnection> lost, CancellationToken givenUp)
    {
        var client = new ServiceClient(new DnsEndPoint(token.Host, token.Port), dispatcher, compress: true);
        givenUp.Register(() =>
        {
            _isOver = true;
            client.Stop();
        });
        client.Start(failure =>
        {
            if (_isOver)
                return;
            if (client.Connection is not { } connection || failure is not null)
            {
                Log.Default.ErrorFormat("connect {0} failed {1}", token, failure?.Message);
                End(null, Error.ConnectFailed, failure);
                return;
            }
            Log.Default.InfoFormat("client {0} connected", connection.Alias);
            connection.OnStoped += () =>
                Util.SafeInvoke(() =>
                {
                    End(null, Error.ConnectFailed, null);
                    lost(connection);
                });
            LogIn(connection);
        });
    }

    private void LogIn(ServiceConnection connection)
    {
        if (isReturn)
        {
            var request = new RecheckSessionRequest { Token = token.Token, Udid = DeviceLogin.GetUUID() };
            request.LostCalls.AddRange(lostCalls);
            Ask(connection, Commands.Player.RecheckSession, request, reply => Answered(connection, reply, null));
        }
        else
        {
            Ask(connection, Commands.Player.Auth, token.Token, reply => Answered(connection, reply, reply.Notice));
        }
    }

    private void Answered(ServiceConnection connection, object answer, string? notice)
    {
        if (_isOver)
            return;
        if (!accept(answer))
        {
            End(null, Error.LoginFailed, notice);
            connection.Stop();
            return;
        }
        long sent = Util.Clock.UnixNow;
        Ask(
            connection,
            Commands.System.Timestamp,
            sent,
            server =>
            {
                setClock(server, sent);
                End(connection, Error.None, null);
            }
        );
    }

    private void Ask<TRequest, TReply>(
        ServiceConnection connection,
        ServiceCall<TRequest, TReply> command,
        TRequest body,
        Action<TReply> answered
    )
        where TRequest : notnull
    {
        bool sent = connection.RequestAsync(command.Name, body, answered, Failed);
        if (!sent)
            Failed(Error.ConnectFailed, null);

        void Failed(Error error, object? detail)
        {
            End(null, error, detail);
            connection.Stop();
        }
    }

    private void End(ServiceConnection? connection, Error error, object? detail)
    {
        if (_isOver)
            return;
        _isOver = true;
        done(connection, error, detail);
    }
}
