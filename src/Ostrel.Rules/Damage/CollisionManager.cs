namespace Orvanta.Common.Battle;

/// <summary>Pairs the two reports of a ramming, one from each ship. One battle has one.</summary>
public sealed class CollisionManager
{
    private const long LongestWait = 1500;

    private readonly List<CachedCollisionPacket> _cachedPackets = [];

    public static bool IsCollisionPkg(UnderAttackPacket packet) => packet.AttackType == BattleAttackType.collision;

    /// <returns>The other ship's report of the same ramming; null while it has not come, then this one is kept for it.</returns>
    public UnderAttackPacket? GetCachedPkg(UnderAttackPacket packet, long now)
    {
        // Of two ships one report waits at most, however often it is repeated.
        _cachedPackets.RemoveAll(cached =>
            now - cached.AttackedAt > LongestWait
            || (cached.Packet.AttackPlayerId, cached.Packet.UnderAttackPlayerId) == (packet.AttackPlayerId, packet.UnderAttackPlayerId)
        );
        int index = _cachedPackets.FindIndex(cached =>
            cached.Packet.UnderAttackPlayerId == packet.AttackPlayerId && cached.Packet.AttackPlayerId == packet.UnderAttackPlayerId
        );
        if (index < 0)
        {
            _cachedPackets.Add(new CachedCollisionPacket(now, packet));
            return null;
        }
        UnderAttackPacket other = _cachedPackets[index].Packet;
        _cachedPackets.RemoveAt(index);
        return other;
    }

    private readonly record struct CachedCollisionPacket(long AttackedAt, UnderAttackPacket Packet);
}
