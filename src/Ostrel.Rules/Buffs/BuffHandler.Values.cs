namespace Orvanta.Common.Battle;

/// <summary>The arithmetic that effects share.</summary>
public sealed partial class BuffHandler
{
    /// <summary>A value after a change, which counts in whole numbers.</summary>
    public static double ChangeValue(double val, ValueInfo modify) => val + (int)modify.AmountOn(val);

    public static int ChangeValue(int val, ValueInfo modify) => val + (int)modify.AmountOn(val);

    public static long ChangeValue(long val, ValueInfo modify) => val + (long)modify.AmountOn(val);

    /// <summary>What a change of a property amounts to; shares refer to its base.</summary>
    public static double GetAlterShipPropertyValue(PlayerShipData ship, long propertyId, ValueInfo value) =>
        value.AmountOn(ship.GetInitialProperty(propertyId));

    public static double GetAlterPropertyValue(PlayerBattleData player, long propertyId, ValueInfo value) =>
        GetAlterShipPropertyValue(player.ShipData, propertyId, value);

    /// <param name="target">0 means any attack, 1 the main guns with all their shells.</param>
    public static bool IsSameAttackType(long target, BattleAttackType attackType) =>
        target switch
        {
            0 => true,
            (long)BattleAttackType.gun => attackType is BattleAttackType.gun or BattleAttackType.he_gun or BattleAttackType.ap_gun,
            _ => target == (long)attackType,
        };
}
