namespace Ostrel.Client.Data;

/// <summary>Changes of what the player has.</summary>
public static class PlayerTopics
{
    /// <summary>The count, duration or attributes of an item. Its id, and how many there are more or, below 0, fewer, are the arguments.</summary>
    public const string ItemChanged = "PlayerItemChanged";

    /// <summary>A ship's record is new or has changed. It is the argument.</summary>
    public const string ShipRecordChanged = "PlayerShipRecordChanged";

    /// <summary>Items, fuel, VIP: whatever bars and panels show.</summary>
    public const string InfoChanged = "PlayerInfoChanged";
    public const string TasksChanged = "PlayerTasksChanged";
    public const string AchievementsChanged = "PlayerAchievementsChanged";
    public const string ExperienceChanged = "PlayerExperienceChanged";
    public const string VipLevelRose = "VipLevelRose";
    public const string VipChanged = "NVipChange";
    public const string BattleBoxesChanged = "ChangeBattleBoxsStatus";
    public const string RebateMessageChanged = "RechargeRebaseMessagedChanged";
    public const string AccessoriesChanged = "PlayerAccessoriesChange";
    public const string SailorsChanged = "OnChangeRefreshAllSailor";
    public const string ActivitiesChanged = "ActivityRefrshUI";

    /// <summary>The season or the player's standing in it.</summary>
    public const string SeasonChanged = "SeasonChanged";
    public const string PvpEnergyChanged = "RefreshPvpEnegry";

    /// <summary>The player's fleet, or who is in it.</summary>
    public const string FleetChanged = "FleetChanged";
    public const string FleetLeft = "FleetLeft";

    /// <summary>The fleet of which the player is now a member is known: after the login, or since he joined it.</summary>
    public const string FleetEntered = "FleetEntered";
    public const string RoomCardsChanged = "RefreshRoomCardValueNotify";
}
