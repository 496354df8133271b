using Orvanta.Common.proto;
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;

namespace Ostrel.Client.Battle;

/// <summary>Reports the player's shots to the battle server of a match.</summary>
internal static class AttackReport
{
    /// <param name="first">Gives the weapon and the damage of one projectile.</param>
    /// <param name="launchers">Places within the weapon's group.</param>
    public static void Send(LSTurret first, int barrels, IEnumerable<int> launchers)
    {
        if (BattleManager.Mode != BattleManager.BattleMode.PVP)
            return;
        var attack = new BattleAttack
        {
            Type = first.ProjectileType switch
            {
                Kind.Torpedo => BattleAttackType.torpedo,
                Kind.DepthCharge => BattleAttackType.depth_charge,
                Kind.Mine => BattleAttackType.mine,
                _ => first.IsSecondary ? BattleAttackType.vice_gun : BattleAttackType.gun,
            },
            Value = first.IsSecondary ? 0 : (long)first.ProjectileDamagePower,
            Count = barrels,
            At = OnlineManager.ServerNowTimestamp,
        };
        attack.LauncherIds.AddRange(launchers);
        first.Ship.Battle.SendAttackPackets(attack);
    }
}

internal static class MountReadiness
{
    /// <summary>On target; a mine layer needs none.</summary>
    public static bool Bears(this LSTurret mount) => mount.ProjectileType == Kind.Mine || mount.IsTargetLocked();

    public static bool CanFire(this LSTurret mount) => mount.Bears() && mount.IsReloadReady() && mount.AmmunitionCount > 0;
}
