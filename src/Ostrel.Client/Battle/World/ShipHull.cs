/*
 * Contact callbacks act only on the client that owns this ship. A beginning contact may report a
 * ramming and pushes the hull off, a lasting one only pushes, and an ending one reports the
 * separation and lifts a collision debuff. The times in _rammedAt outlast a contact, so hulls that
 * part and soon touch again send no second ramming report.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Turns what touches a hull into reports. Each ship's owner reports her side of a ramming; a hull never decides damage.</summary>
public sealed partial class ShipHull : ShipComponent, IContactListener
{
    private const double RamReportInterval = 5;

    private readonly Dictionary<long, double> _rammedAt = [];

    /// <summary>The ship whose shot last touched this hull. Robots read and clear it.</summary>
    public Node? AttackerTranform { get; set; }

    void IContactListener.OnContactBegin(in Contact contact)
    {
        if (!identity.isMine || Ship.isSunk)
            return;
        // Anything that is no ship, or a ship without durability left, skips the report but still
        // pushes the hull off.
        if (ShipOf(contact) is { CurDurability: > 0 } other)
        {
            if (Ship.ShipData!.IsCollidingPlayer(other.playerId))
                return;
            ReportRamming(other, contact.RelativeVelocity);
        }
        PushOff(contact);
        if (Ship.IsLocalPlayer)
            Node.SendDown("PlayCollidingAnimation", contact.Point with { Y = Node.Position.Y + Ship.Model.Box.Size.Y / 2 });
    }

    void IContactListener.OnContactStay(in Contact contact)
    {
        if (identity.isMine)
            PushOff(contact);
    }

    void IContactListener.OnContactEnd(in Contact contact)
    {
        if (!identity.isMine)
            return;
        if (Ship.IsLocalPlayer)
            Node.SendDown("HideCollisionAnimation");
        // Durability is not checked here, unlike at the beginning, so parting from a wreck is
        // reported too.
        if (ShipOf(contact) is not { } other)
            return;
        Ship.Battle.Reports.Send(
            HawserPacket.Packet.ShipSeparate,
            new ShipSeparate { PlayerId = Ship.playerId, OtherPlayerId = other.playerId }
        );
        // Takes the first entry only; null or an empty list removes nothing.
        if (Ship.ShipData!.GetCollisionDebuff(other.playerId) is [var status, ..])
            Ship.Battle.RemoveBuffs(Ship.playerId, [status]);
    }

    private static GameShip? ShipOf(in Contact contact) => contact.Other.Node.Get<GameShip>();

    private static long Knots(Vector3 velocity) => (long)GameUtil.GetKtByMps(velocity.Length());

    private void ReportRamming(GameShip other, Vector3 relativeVelocity)
    {
        double now = Engine.Time.Now;
        // A suppressed contact does not renew the time: of contacts at 10, 14 and 16 seconds, the
        // first and last are reported.
        if (_rammedAt.TryGetValue(other.playerId, out double last) && now - last <= RamReportInterval)
            return;
        _rammedAt[other.playerId] = now;
        Ship.Battle.Reports.Send(
            HawserPacket.Packet.UnderAttack,
            new UnderAttackPacket
            {
                AttackType = BattleAttackType.collision,
                UnderAttackPlayerId = Ship.playerId,
                AttackPlayerId = other.playerId,
                RelativeVelocity = Knots(relativeVelocity),
                UnderAttackPlayerVelocity = Knots(Ship.Body.Velocity),
                AttackPlayerVelocity = Knots(other.Body.Velocity),
            }
        );
    }

    /// <summary>Nudges the hull along the level reflection of its approach.</summary>
    private void PushOff(in Contact contact)
    {
        Vector3 approach = contact.RelativeVelocity;
        Vector3 away = Vector3.Reflect(approach, contact.Normal) with { Y = 0 };
        // Hulls already separating get no push, and a near-zero level part would make Normalize
        // yield NaN. Approach (3, 0, -4) against normal (0, 0, 1) gives a dot of -4 and a force of
        // (3, 0, 4).
        if (Vector3.Dot(approach, contact.Normal) < 0 && away.LengthSquared() > 1e-8f)
            Ship.Body.AddForceAt(Vector3.Normalize(away) * approach.Length(), contact.Point);
    }
}
