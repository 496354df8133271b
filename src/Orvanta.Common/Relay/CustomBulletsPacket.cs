using System.Numerics;

namespace Hawser;

/// <summary>One shot of a gun.</summary>
/// <param name="uid">Network id of the shell.</param>
/// <param name="isHE">1 for high explosive, 0 for armour piercing.</param>
/// <param name="turretId">Index of the mount, from the bow.</param>
public readonly record struct CustomBulletPacket(int uid, Vector3 pos, Quaternion rot, Vector3 vel, int isHE, int turretId);

/// <summary>All shots that one ship fired in one frame.</summary>
public sealed class CustomBulletsPacket
{
    private const int SmallestShot = 3 + 10 * sizeof(float);

    public List<CustomBulletPacket> Bullets { get; } = [];

    public static CustomBulletsPacket Deserialize(ref PacketReader reader)
    {
        var packet = new CustomBulletsPacket();
        for (int left = reader.ReadCount(SmallestShot); left > 0; left--)
            packet.Bullets.Add(
                new(
                    reader.ReadCompact(),
                    reader.ReadVector3(),
                    reader.ReadQuaternion(),
                    reader.ReadVector3(),
                    reader.ReadCompact(),
                    reader.ReadCompact()
                )
            );
        return packet;
    }

    public PacketWriter Serialize(PacketWriter writer)
    {
        writer.WriteCount(Bullets.Count);
        foreach (CustomBulletPacket shot in Bullets)
            writer.WriteCount(shot.uid).Write(shot.pos).Write(shot.rot).Write(shot.vel).WriteCount(shot.isHE).WriteCount(shot.turretId);
        return writer;
    }
}
