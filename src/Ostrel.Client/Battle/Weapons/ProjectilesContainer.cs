using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A projectile of the local player struck a ship: worth the hit feedback, and perhaps a medal.</summary>
public readonly record struct PlayerHit(GameShip Target, BattleMedal? Medal);

/// <summary>
/// Holds the projectiles of a battle, and raises their signals for the screen. It is made at first use and ends with the scene.
/// </summary>
[Single]
public sealed class ProjectilesContainer : Component
{
    public Node BulletsContainer = null!,
        OtherProjectilesContainer = null!;

    private readonly Dictionary<long, Node> _parents = [];
    private readonly Dictionary<int, LSBullet> _shells = [];

    public static ProjectilesContainer Instance =>
        Engine.Current.Singles.Get<ProjectilesContainer>()
        ?? Engine.Current.Assets.Template("battle/Ordnance")!.Spawn().Need<ProjectilesContainer>();

    public Signal<PlayerHit> PlayerHit { get; } = new();

    /// <summary>Torpedoes are used again, so the same one is announced for each of its runs.</summary>
    public Signal<LSTorpedo> TorpedoLaunched { get; } = new();

    /// <summary>The ship that the camera follows: she detects torpedoes once the player's own is gone.</summary>
    public GameShip? Spectated { get; set; }

    internal BulletDepot Depot { get; } = new();

    internal NodePool Pool => field ??= Node.GetBelow<NodePool>()!;

    internal ProjectileQueries Queries => field ??= new ProjectileQueries(Engine);

    /// <summary>The parent of all shells of a player, flying or parked.</summary>
    public Node GetPlayerBulletsConatiner(long playerId)
    {
        if (!_parents.TryGetValue(playerId, out Node? parent))
            _parents[playerId] = parent = new Node($"Player({playerId})", BulletsContainer);
        return parent;
    }

    public LSBullet? GetBullet(int uid) => _shells.GetValueOrDefault(uid) is { IsDestroyed: false } shell ? shell : null;

    internal void CacheBullet(int uid, LSBullet shell)
    {
        if (GetBullet(uid) is { } known && known != shell)
            Log.Default.WarnFormat("Duplicate Bullet HWObject uid {0}", uid);
        shell.Node.Name = uid.ToString();
        _shells[uid] = shell;
    }

    internal void RemvoeCachedBullet(int uid, LSBullet shell)
    {
        if (_shells.GetValueOrDefault(uid) == shell)
            _shells.Remove(uid);
    }
}
