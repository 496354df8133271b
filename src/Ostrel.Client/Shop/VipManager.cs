using Orvanta.Common.Battle;

namespace Ostrel.Client.Shop;

/// <summary>What the player's VIP level grants.</summary>
public static class VipManager
{
    private static readonly FromTables<Dictionary<PrivilegeId, long[]>> s_byLevel = new(() =>
        GameTables
            .Rows("SelectVipPrivilege")
            .ToDictionary(
                row => (PrivilegeId)row.GetInt("privilege_id"),
                row => Json.Parse(row.GetString("vip_level_data")!)!.AsArray().Select(value => (long)(double)value!).ToArray()
            )
    );

    /// <summary>0 if the level lacks the privilege.</summary>
    /// <param name="level">The player's own level unless it is given.</param>
    public static long GetPrivilegeValue(PrivilegeId privilege, long? level = null)
    {
        level ??= UserData.Instance.GetCurrentPlayerVipLevel();
        long value = s_byLevel.Value.GetValueOrDefault(privilege)?.ElementAtOrDefault((int)level) ?? 0;
        return value == Privilege.InvaildPrivilegeValue ? 0 : value;
    }
}
