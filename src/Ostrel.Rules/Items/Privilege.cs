namespace Orvanta.Common.Battle;

/// <summary>Advantages of an account, and shares by which rewards of a battle rise.</summary>
public enum PrivilegeId
{
    MaxFuel = 101,
    MaxSailorGridCnt = 102,
    MaxAutoPvpCount = 103,
    MaxDayTaskCount = 104,
    ExchangeGold = 105,
    ExchangeBattleExperience = 106,
    ExpeditionTeamCount = 107,
    ReplenishSignCount = 108,
    FriendGiftItemValue = 109,
    MaxFriendCount = 110,
    SailorTransNation = 111,
    SailorResetTalent = 112,
    SailorTransfer = 113,
    SailorTalentUpgrade = 114,
    PvpPrivileMin = 200,
    GoldProfitRatio = 201,
    ShipExperienceProfitRatio = 202,
    BattleExperienceProfitRatio = 203,
    ShipRepairRatio = 204,
    SailoExperienceProfitRatio = 205,
    SailoProficiencyProfitRatio = 206,
    DescSailorSupplyGoldRaio = 207,
    FirstWinRatio = 250,
    MaxDayPvpEnergy = 251,
    PvpPrivileMax = 252,
}

public enum PrivilegeValueType
{
    /// <summary>The value of a level comes on top of that of level 0.</summary>
    Add = 0,

    /// <summary>The value of a level takes the place of that of level 0.</summary>
    Cover = 1,
}

public enum CardActivateType
{
    Auto = 0,
    Manually = 1,
}

public class Privilege
{
    /// <summary>Marks a VIP level that lacks the privilege.</summary>
    public const int InvaildPrivilegeValue = -65535;

    public int Id { get; init; }

    public float Value { get; init; }

    /// <summary>The share that raises a reward item.</summary>
    public static PrivilegeId GetPrivilegeId(long itemId) =>
        itemId switch
        {
            8 => PrivilegeId.ShipExperienceProfitRatio,
            9 => PrivilegeId.BattleExperienceProfitRatio,
            11 => PrivilegeId.GoldProfitRatio,
            _ => PrivilegeId.PvpPrivileMin,
        };

    public static bool IsSummarizePrivile(int id) => id is > (int)PrivilegeId.PvpPrivileMin and <= ShipPropertyId.MaxSummarizePropertyId;
}

/// <summary>A privilege as the VIP tables give it: shares are written there in percent.</summary>
public sealed class VipPrivilege : Privilege
{
    public VipPrivilege(int id, PrivilegeValueType valueType, int alterValue, int value)
    {
        (Id, ValueType, AlterValue) = (id, valueType, alterValue);
        Value = GetEffectValue(value);
    }

    public PrivilegeValueType ValueType { get; }

    public int AlterValue { get; }

    public float GetEffectValue(int value) =>
        Id is > (int)PrivilegeId.PvpPrivileMin and < ShipPropertyId.MaxSummarizePropertyId ? value / 100f : value;
}
