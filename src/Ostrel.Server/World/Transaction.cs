using Orvanta.Common.Net.Service;
using Ostrel.Server.Store;

namespace Ostrel.Server.World;

/// <summary>One transaction on the game, with the players whom it reads or changes.</summary>
public sealed class Transaction(GameWorld world, UnitOfWork work)
{
    private readonly Dictionary<long, Player> _players = [];
    private readonly HashSet<long> _receivers = [];
    private bool _pushesToAll;

    public GameWorld World { get; } = world;

    public UnitOfWork Work { get; } = work;

    /// <summary>Pushes that belong to the reply: each sends one again, in a later transaction.</summary>
    internal List<Action<Transaction>> Reports { get; } = [];

    /// <summary>
    /// Whether the caller's request, when it comes again over another link, gets the same reply and is not carried out again. Null if that
    /// depends on whether anything is saved. What is not saved may end with his link, as a team does, or outlast it, as the queue does.
    /// </summary>
    public bool? KeepsReply { get; set; }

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
        Work.AfterCommit(() => World.Online.PushAll(command, body));
    }

    internal void Push<TBody>(long playerId, ServicePush<TBody> command, TBody body)
        where TBody : notnull
    {
        _receivers.Add(playerId);
        Work.AfterCommit(() => World.Online.Push(playerId, command, body));
    }

    /// <summary>Whether anything is pushed to another online player than this one.</summary>
    internal bool PushesBeyond(long playerId) => _pushesToAll || _receivers.Any(id => id != playerId && World.Online.Find(id) is not null);

    internal void Finish()
    {
        foreach (Player player in _players.Values)
            player.Items.PushChanges();
    }
}
