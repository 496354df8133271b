/*
 * Maps each player id to one session in a concurrent dictionary, so logins, logouts and pushes can
 * overlap without a lock. Add puts a session in and hands back the one it displaced; the typed
 * pushes pass the command's name on to the untyped ones.
 */
using System.Collections;
using System.Collections.Concurrent;

namespace Orvanta.Common.Net.Service;

/// <summary>The sessions of all players who are logged in.</summary>
public sealed class OnlinePlayers : IReadOnlyCollection<Session>
{
    private readonly ConcurrentDictionary<long, Session> _sessions = new();

    public int Count => _sessions.Count;

    public Session? Find(long playerId) => _sessions.GetValueOrDefault(playerId);

    /// <returns>False when the player is not online.</returns>
    public bool Push<TBody>(long playerId, ServicePush<TBody> command, TBody body)
        where TBody : notnull => Push(playerId, command.Name, body);

    public void PushAll<TBody>(ServicePush<TBody> command, TBody body)
        where TBody : notnull => PushAll(command.Name, body);

    /// <returns>False when the player is not online.</returns>
    public bool Push(long playerId, string command, object? body = null)
    {
        if (Find(playerId) is not { } session)
            return false;
        session.Push(command, body);
        return true;
    }

    public void PushAll(string command, object? body = null)
    {
        foreach (Session session in this)
            session.Push(command, body);
    }

    /// <summary>
    /// Walks the live dictionary without a copy, so a session that comes or goes meanwhile may or
    /// may not be seen.
    /// </summary>
    public IEnumerator<Session> GetEnumerator() => _sessions.Select(entry => entry.Value).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal Session? Add(Session session)
    {
        Session? earlier = null;
        _sessions.AddOrUpdate(
            session.PlayerId,
            session,
            (_, held) =>
            {
                // This may run again if another thread changes the entry first, so it assigns both
                // outcomes.
                earlier = held == session ? null : held;
                return session;
            }
        );
        return earlier;
    }

    /// <summary>
    /// Removes the entry only if it still holds this session: when a second login has replaced it,
    /// the late end of the first leaves the new one online.
    /// </summary>
    internal void Remove(Session session) => _sessions.TryRemove(new(session.PlayerId, session));
}
