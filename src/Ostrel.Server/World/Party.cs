using Ostrel.Server.Store;

namespace Ostrel.Server.World;

/// <summary>The players who take part in one piece of work.</summary>
public sealed class Party(GameWorld world, Work work)
{
    private readonly Dictionary<long, Player> _players = [];

    public GameWorld World { get; } = world;

    public Work Work { get; } = work;

    public Player this[long id] => _players.TryGetValue(id, out Player? player) ? player : _players[id] = new Player(this, id);

    public void PushAll(string command, object body) => Work.Afterwards(() => World.Online.PushAll(command, body));

    internal void Finish()
    {
        foreach (Player player in _players.Values)
            player.Items.PushChanges();
    }
}
