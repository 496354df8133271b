namespace Orvanta.Common.Net.Service;

/// <summary>
/// Who is at the other end of a server's link. Services take the player from here, never from a request's body.
/// </summary>
public class Session(ServiceConnection connection, OnlinePlayers players)
{
    public ServiceConnection Connection { get; } = connection;

    /// <summary>Everybody who is logged in, to push to others.</summary>
    public OnlinePlayers Players { get; } = players;

    /// <summary>0 until the login.</summary>
    public long PlayerId { get; private set; }

    public bool IsLoggedIn => PlayerId != 0;

    /// <summary>Id of the request that is being served, or was last.</summary>
    public ushort RequestId { get; internal set; }

    /// <summary>Binds the link to a player. From then on it may call everything.</summary>
    /// <returns>The session that the player had on another link until now; the caller decides what becomes of it.</returns>
    public Session? LogIn(long playerId)
    {
        ArgumentOutOfRangeException.ThrowIfZero(playerId);
        if (IsLoggedIn && PlayerId != playerId)
            throw new InvalidOperationException("the link belongs to another player");
        bool first = !IsLoggedIn;
        PlayerId = playerId;
        Connection.LoggedIn();
        Session? earlier = Players.Add(this);
        if (first)
            Connection.OnStoped += () => Players.Remove(this);
        return earlier;
    }

    /// <summary>Sends the player something he did not ask for. It arrives before replies that are sent later.</summary>
    public void Push<TBody>(ServicePush<TBody> command, TBody body)
        where TBody : notnull => Push(command.Name, body);

    public void Push(ServicePush command) => Push(command.Name);

    public void Push(string command, object? body = null) => Connection.RequestAsync<object>(command, body);
}
