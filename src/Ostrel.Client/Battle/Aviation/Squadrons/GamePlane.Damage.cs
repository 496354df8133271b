/*
 * Reports flak bursts and applies changes of durability. OnFlakBurst alters nothing on the
 * squadron itself; the new value arrives through RefreshDurability, which also sends an emptied
 * squadron to supply or ends it. Resupply is shared with the landing, the states received from the
 * owner and the repeated command.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>Flak, losses and replacements from the garage.</remarks>
public abstract partial class GamePlane : IFlakTarget
{
    /// <summary>The durability or the number of planes changed.</summary>
    public Signal DurabilityChanged { get; } = new();

    public Vector3 GetPlanePreditPosition(float seconds)
    {
        // A straight line ahead with its height held in bounds: from 28, climbing 4 a second, two
        // seconds give 36, which becomes 30 by default. LandingHeight must not exceed FlyHeight,
        // or Clamp throws.
        Vector3 ahead = Body.Position + Body.Velocity * seconds;
        return ahead with { Y = Math.Clamp(ahead.Y, LandingHeight, FlyHeight) };
    }

    /// <summary>In lessons flak costs no planes.</summary>
    public void OnFlakBurst(LSAntiAircraftBullet shell)
    {
        // Only the owner reports, so that one burst is not sent again by each client that holds a
        // copy.
        if (!identity.isMine || !IsAirborne || BattleManager.Mode == BattleManager.BattleMode.BATTLE_TUTORIAL)
            return;
        var report = new PlaneUnderAttack
        {
            AttackType = shell.GetAttackType(),
            AttackPlayerId = shell.OwnerId,
            UnderAttackPlayerId = PlayerId,
            UnderAttackObjectId = PlaneId,
        };
        // At distance 10 with a squadron radius of 6 the miss is 4; a shell with radii 1 and 3
        // then reports 3. A burst inside the squadron gives a negative miss, which is raised to
        // the shell's own radius.
        float miss = Vector3.Distance(Body.Position, shell.Position) - Collider.Radius;
        report.Data.Add(MathF.Min(MathF.Max(miss, shell.colliderRadius), shell.explosionRadius));
        Battle.Reports.Send(HawserPacket.Packet.PlaneUnderAttack, report);
    }

    /// <summary>Takes the durability that the rules decided. Without planes it is back on deck at once, or lost for good.</summary>
    public void RefreshDurability(int teamDurability)
    {
        if (State == PlaneState.Destroy)
            return;
        int alive = Data.SetTeamDurability(teamDurability);
        AnnouncePlaneCount();
        if (alive > 0)
            return;
        if (Data.Ship.GetPlanesFromGarage(PlaneType) <= 0)
            PlaneDestoryed();
        else if (Resupply())
            ChangeState(PlaneState.Supplying);
    }

    public void PlaneDestoryed()
    {
        AmmunitionExhausted = true;
        // Enter sends nothing to the other clients, unlike ChangeState. It also refuses to leave
        // Destroy, so this is final.
        Enter(PlaneState.Destroy);
    }

    /// <summary>Repairs the squadron; true if planes were missing.</summary>
    private bool Resupply()
    {
        bool replaced = Data.AutoSupply();
        if (replaced && Carrier.IsLocalPlayer)
            NotificationCenter.DefaultCenter.Announce(
                PVPBattleController.OnPlanesInGarageCountChanged,
                PlaneType,
                Data.Ship.GetPlanesFromGarage(PlaneType)
            );
        AnnouncePlaneCount();
        return replaced;
    }

    private void AnnouncePlaneCount()
    {
        DurabilityChanged.Raise();
        if (Carrier.IsLocalPlayer)
            NotificationCenter.DefaultCenter.Announce(CarrierTopics.RefreshTeamPlaneCount, this);
    }
}
