using Orvanta.Common.Net.Service;
using Ostrel.Server.Store;

namespace Ostrel.Server.World;

/// <summary>The players who take part in one piece of work.</summary>
public sealed class Party(GameWorld world, Work work)
{
    private readonly Dictionary<long, Player> _players = [];
    private readonly HashSet<long> _receivers = [];
    private bool _pushesToAll;

    public GameWorld World { get; } = world;

    public Work Work { get; } = work;

    /// <exception cref="Refusal">There is no such player.</exception>
    public Player this[long id] => Find(id) ?? throw new Refusal(Constants.FriendPlayerNotExists);

    /// <summary>Null for an id that no player has, so that no request can create records for one.</summary>
    public Player? Find(long id) =>
        _players.GetValueOrDefault(id) ?? (World.Online.Find(id) is not null || World.People.Exists(Work, id) ? Add(id) : null);

    /// <summary>A player who is created in this transaction.</summary>
    internal Player Add(long id) => _players[id] = new Player(this, id);

    public void PushAll<TBody>(ServicePush<TBody> command, TBody body)
        where TBody : notnull
    {
        _pushesToAll = true;
        Work.Afterwards(() => World.Online.PushAll(command, body));
    }

    internal void Push<TBody>(long playerId, ServicePush<TBody> command, TBody body)
        where TBody : notnull
    {
        _receivers.Add(playerId);
        Work.Afterwards(() => World.Online.Push(playerId, command, body));
    }

    /// <summary>Whether anything is pushed to another online player than this one.</summary>
    internal bool PushesBeyond(long playerId) => _pushesToAll || _receivers.Any(id => id != playerId && World.Online.Find(id) is not null);

    internal void Finish()
    {
        foreach (Player player in _players.Values)
            player.Items.PushChanges();
    }
}
