using Orvanta.Common.Net.Service;

namespace Ostrel.Server.World;

/// <summary>
/// The replies to players' latest requests that changed something. When one is lost with the link, the client sends the request again
/// under its id, and gets the same reply: so he pays once, and sees what he got.
/// </summary>
/// <remarks>For use within transactions. A restart of the server forgets them, and clients then take lost calls for failed.</remarks>
internal sealed class Receipts(GameWorld world)
{
    private const int MostReplies = 32;

    /// <summary>Longer than any match, in which a client tries to come back until the end.</summary>
    private static readonly long s_last = (long)TimeSpan.FromMinutes(30).TotalMilliseconds;

    private readonly Dictionary<long, Client> _clients = [];

    /// <summary>The player has logged in anew, and his client numbers its requests from the start; or the server was restarted.</summary>
    public void Open(long playerId)
    {
        foreach ((long id, Client client) in _clients)
            if (client.UsedAt < world.Clock.UnixNow - s_last && world.Online.Find(id) is null)
                _clients.Remove(id);
        _clients[playerId] = new Client { UsedAt = world.Clock.UnixNow };
    }

    /// <summary>The player's link is back, and these requests will come again.</summary>
    /// <returns>False when nobody knows any more which of them were carried out.</returns>
    public bool Expect(long playerId, IEnumerable<long> lostCalls)
    {
        if (!_clients.TryGetValue(playerId, out Client? client))
        {
            Open(playerId);
            _clients[playerId].Forgotten.UnionWith(lostCalls);
            // Also to who has lost no call: it tells him that the server has forgotten what is not saved, such as his team.
            return false;
        }
        client.Forgotten.IntersectWith(lostCalls);
        if (client.Forgotten.Count > 0)
            return false;
        // Who only asks how things stand has lost nothing, but may be about to repeat what he has named before.
        if (lostCalls.Any())
        {
            client.Lost.Clear();
            client.Lost.UnionWith(lostCalls);
        }
        return true;
    }

    /// <summary>What the caller's request got over an earlier link; null for a request that was never carried out.</summary>
    public Receipt? Find(Session caller) =>
        _clients.TryGetValue(caller.PlayerId, out Client? client) && client.Lost.Remove(caller.RequestId)
            ? client.Receipts.LastOrDefault(given => given.RequestId == caller.RequestId)
            : null;

    public void Keep(Session caller, object reply, List<Action<Transaction>> reports)
    {
        if (!_clients.TryGetValue(caller.PlayerId, out Client? client))
            return;
        client.UsedAt = world.Clock.UnixNow;
        client.Receipts.Enqueue(new Receipt(caller.RequestId, reply, reports));
        if (client.Receipts.Count > MostReplies)
            client.Receipts.Dequeue();
    }

    /// <param name="Reports">Send what was pushed with the reply.</param>
    public sealed record Receipt(ushort RequestId, object Reply, List<Action<Transaction>> Reports);

    private sealed class Client
    {
        public Queue<Receipt> Receipts { get; } = new();

        public HashSet<long> Lost { get; } = [];

        /// <summary>Calls that were lost before a restart. The client names them again until he knows that they have failed.</summary>
        public HashSet<long> Forgotten { get; } = [];

        public long UsedAt { get; set; }
    }
}
