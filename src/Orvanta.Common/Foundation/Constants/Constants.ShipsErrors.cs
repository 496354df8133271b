/*
 * Supplies the codes with which work on ships, accessories, consumables, sailors, exchanges,
 * expeditions, campaigns, ranks and seasons reports failure. One condition can have a code per
 * operation: a locked ship is E_PLAYER_QUEUE_GAME_SHIP_LOCKED, E_PLAYER_SHIP_LOCKED,
 * E_EXPEDITION_SHIP_LOCKED or E_CAMPAIGN_SHIP_LOCKED. A handler for such a condition must
 * therefore list them all. Names and values don't follow from each other by a fixed rule, so look
 * up both before adding or changing one, and don't build a value from its name.
 */
namespace Orvanta.Common;

/// <summary>Errors of ships, their equipment and crews, and the battles they sail to.</summary>
public static partial class Constants
{
    // Battle queue
    public const string PlayerQueueGameInsufficientFuel = "E_PLAYER_QUEUE_GAME_INSUFFICIENT_FUEL";
    public const string PlayerQueueGameFailed = "E_PLAYER_QUEUE_GAME_FAILED";
    public const string PlayerQueueGameShipLocked = "E_PLAYER_QUEUE_GAME_SHIP_LOCKED";
    /// <summary>
    /// The value leaves out the SHIP that the name has. TeamNotHaveBridgeSailor is the separate
    /// code for teams.
    /// </summary>
    public const string PlayerQueueShipNotHaveBridgeSailor = "E_PLAYER_QUEUE_NOT_HAVE_BRIDGE_SAILOR";
    /// <summary>
    /// Kept apart from the bridge sailor code above, so the player can be told which crew condition
    /// stopped the queue.
    /// </summary>
    public const string PlayerQueueSailorNotFull = "E_PLAYER_QUEUE_SAILOR_NOT_FULL";

    // Ships
    public const string ShipComponentItemNotFound = "E_SHIP_COMPONENT_ITEM_NOT_FOUND";
    public const string PlayerShipDecorationNotFound = "E_PLAYER_SHIP_DECORATION_NOT_FOUND";
    public const string PlayerShipDecorationExpired = "E_PLAYER_SHIP_DECORATION_EXPIRED";
    public const string PlayerShipComponentNotFound = "E_PLAYER_SHIP_COMPONENT_NOT_FOUND";
    /// <summary>
    /// The one value here without the E_ prefix. Code that recognises errors by that prefix won't
    /// see it as one, so compare with this constant instead.
    /// </summary>
    public const string PlayerShipPreComponentNotFound = "ShipAttributePanelLabel6";
    public const string PlayerShipNotFound = "E_PLAYER_SHIP_NOT_FOUND";
    /// <summary>
    /// One of three codes for a ship that is on an expedition; ShipInExpedition and
    /// CampaignShipInExpedition have values of their own.
    /// </summary>
    public const string PlayerShipInExpedition = "E_PLAYER_SHIP_IN_EXPEDITION";
    public const string PlayerShipExpired = "E_PLAYER_SHIP_EXPIRED";
    public const string PlayerShipShipLocked = "E_PLAYER_SHIP_LOCKED";
    public const string ShipNotHasRepaired = "E_SHIP_NOT_HAS_REPAIRED";
    public const string NameIllegal = "E_NAME_ILLEGAL";
    /// <summary>
    /// The value lacks the E_PLAYER_SHIP_ start of its neighbours, so a filter on that prefix
    /// passes it by.
    /// </summary>
    public const string PlayerShipIsNotSeniorShip = "E_IS_NOT_SENIOR_SHIP";
    /// <summary>
    /// The value also says RANKING_GAME, which the name leaves out. Read the value before using
    /// this code in another setting.
    /// </summary>
    public const string TimeLimitShip = "E_TIME_LIMIT_SHIP_RANKING_GAME";

    // Accessories and item levels
    public const string PlayerAccessoryNotFound = "E_PLAYER_ACCESSORY_NOT_FOUND";
    /// <summary>
    /// Speaks of a ship's accessory, where the code above speaks of a player's; the two values
    /// differ only by SHIP_.
    /// </summary>
    public const string PlayerShipAccessoryNotFound = "E_PLAYER_SHIP_ACCESSORY_NOT_FOUND";
    public const string SetShipInuseAccessoryInvalid = "E_SET_SHIP_INUSE_ACCESSORY_INVALID";
    public const string PlayerAccessoryInused = "E_PLAYER_ACCESSORY_INUSED";
    public const string PlayerAccessoryLevelNotSupport = "E_PLAYER_ACCESSORY_LEVEL_NOT_SUPPORT";
    public const string PlayerAccessoryCantReset = "E_PLAYER_ACCESSORY_CANT_RESET";
    public const string PlayerAccessoryCantLevelup = "E_PLAYER_ACCESSORY_CANT_LEVELUP";
    /// <summary>
    /// A second code for a refused reset beside PlayerAccessoryCantReset; code that reacts to a
    /// refused reset has to test both.
    /// </summary>
    public const string PlayerAccessoryResetNotAllowed = "E_PLAYER_ACCESSORY_RESET_NOT_ALLOWED";
    public const string PlayerAccessoryLevelMax = "E_PLAYER_ACCESSORY_LEVEL_MAX";
    /// <summary>
    /// The value names neither player nor item. A suffix test on _LEVEL_MAX would also take
    /// E_PLAYER_ACCESSORY_LEVEL_MAX.
    /// </summary>
    public const string PlayerItemLevelMax = "E_LEVEL_MAX";
    public const string PlayerItemIsRent = "E_PLAYER_ITEM_IS_RENT";

    // Consumables
    public const string ConsumeInvalidSlotIndex = "E_CONSUME_INVALID_SLOT_INDEX";
    public const string ConsumeInvalidItemId = "E_CONSUME_INVALID_ITEM_ID";
    /// <summary>
    /// Here the name has Consuem and the value CONSUME; the next constant has it the other way
    /// round.
    /// </summary>
    public const string ConsuemItemNotEnough = "E_CONSUME_ITEM_NOT_ENOUGH";
    /// <summary>
    /// The value starts with E_CONSUEM_, as does that of ConsumeDebuffNotExist, so a prefix test on
    /// E_CONSUME_ misses these two.
    /// </summary>
    public const string ConsumeNotNeedSet = "E_CONSUEM_NOT_NEED_SET";
    public const string ConsumeDbError = "E_CONSUME_DB_ERROR";
    public const string ConsumeItemReachUseLimit = "E_CONSUME_ITEM_REACH_USE_LIMIT";
    public const string ConsumeItemNotReady = "E_CONSUME_ITEM_NOT_READY";
    public const string ConsumeDebuffNotExist = "E_CONSUEM_DEBUFF_NOT_EXIST";
    /// <summary>
    /// Belongs to decorations and has its own prefix, although it stands among the consumables.
    /// </summary>
    public const string DecorationInvalidItemId = "E_DECORATION_INVALID_ITEM_ID";
    public const string NotAddBlood = "E_NOT_ADD_BLOOD";
    public const string NotAddOxygen = "E_NOT_ADD_OXYGEN";

    // Sailors
    public const string SailorDbError = "E_SAILOR_DB_ERROR";
    public const string SailorCostNotEnough = "E_SAILOR_COST_NOT_ENOUGH";
    public const string SailorInvalidShip = "E_SAILOR_INVALID_SHIP";
    public const string SailorInvalidSailor = "E_SAILOR_INVALID_SAILOR";
    /// <summary>
    /// Neither name nor value starts with the sailor prefix, so a listing by E_SAILOR_ leaves this
    /// code out.
    /// </summary>
    public const string InvalidSourceSailor = "E_INVALID_SOURCE_SAILOR";
    public const string SailorInvalidPos = "E_SAILOR_INVALID_POS";
    public const string SailorAlreadyEquipped = "E_SAILOR_ALREADY_EQUIPPED";
    public const string SailorTransInvalidTarget = "E_SAILOR_TRANS_INVALID_TARGET";
    public const string SailorTransLevelLow = "E_SAILOR_TRANS_LEVEL_LOW";
    public const string SailorTransProficiencyLow = "E_SAILOR_TRANS_PROFICIENCY_LOW";
    public const string SailorTransCostNotEnough = "E_SAILOR_TRANS_COST_NOT_ENOUGH";
    public const string SailorInvalidTalentId = "E_SAILOR_INVALID_TALENT_ID";
    public const string SailorTalentLevelFull = "E_SAILOR_TALENT_LEVEL_FULL";
    /// <summary>
    /// The value shortens the name to the title level and mentions neither sailor nor talent;
    /// search by E_TITLE_LEVEL_LOW.
    /// </summary>
    public const string SailorUpgradeTalentTitleLevelLow = "E_TITLE_LEVEL_LOW";
    public const string SailorUpgradeTalentCostNotEnough = "E_TALENT_UPGRADE_COST_NOT_ENOUGH";
    /// <summary>
    /// Concerns the room on a ship; SailorBarracksFull concerns the room in the barracks.
    /// </summary>
    public const string SailorShipSailorFull = "E_SHIP_SAILOR_FULL";
    public const string SailorAbsorbSelf = "E_SAILOR_ABSORB_SELF";
    /// <summary>
    /// The last word is in mixed case. Under an exact comparison E_SAILOR_ABSORB_DUPLICATE is a
    /// different string and wouldn't match.
    /// </summary>
    public const string SailorAbsorbDuplicate = "E_SAILOR_ABSORB_Duplicate";
    public const string SailorInvalidBattleExperience = "E_SAILOR_INVALID_BATTLE_EXPERIENCE";
    public const string SailorUpgradeProficiencyNotEnough = "E_SAILOR_UPGRADE_PROFICIENCY_NOT_ENOUGH";
    public const string SailorTalentAlreadyWake = "E_SAILOR_TALENT_ALREADY_WAKE";
    /// <summary>
    /// The general proficiency code; the upgrade has its own in SailorUpgradeProficiencyNotEnough.
    /// </summary>
    public const string SailorProficiencyNotEnough = "E_SAILOR_PROFICIENCY_NOT_ENOUGH";
    public const string SailorTalentWakeNewbie = "E_SAILOR_TALENT_WAKE_NEWBIE";
    /// <summary>
    /// The value reads SALIR, so neither a search nor a prefix test for E_SAILOR_ finds it.
    /// </summary>
    public const string SailorRecoverDuplicate = "E_SALIR_RECOVER_DUPLICATE";
    /// <summary>
    /// Mixed case again: Exchange must keep its lower-case letters for the exact match to hold.
    /// </summary>
    public const string SailorExchangeCostNotEnough = "E_SAILOR_Exchange_COST_NOT_ENOUGH";
    public const string SailorInvalidNation = "E_SAILOR_INVALID_NATION";
    public const string SailorTransSameNation = "E_SAILOR_TRANS_SAME_NATION";
    public const string SailorNationMismatch = "E_SAILOR_NATION_MISMATCH";
    public const string SailorBarracksFull = "E_SAILOR_BARRACKS_FULL";
    public const string SailorTypeExperience = "E_SAILOR_TYPE_EXPERIENCE";
    public const string SailorExpFull = "E_SAILOR_EXP_FULL";
    public const string SailorTitleMismatch = "E_SAILOR_TITLE_MISMATCH";
    /// <summary>
    /// The value puts Experience before SAILOR, in mixed case, so it falls outside the E_SAILOR_
    /// prefix too.
    /// </summary>
    public const string SailorExperienceNotEnough = "E_Experience_SAILOR_NOT_ENOUGH";
    public const string SailorTitleNotNeedReset = "E_TITLE_NOT_NEED_RESET";
    public const string SailorResetTitleCostNotEnough = "E_RESET_TITLE_COST_NOT_ENOUGH";
    public const string SailorQuality = "E_SAILOR_QUALITY";

    // Exchanges and ship experience
    public const string ExchangeNotExist = "E_EXCHANGE_NOT_EXIST";
    public const string ExchangeInsufficient = "E_EXCHANGE_INSUFFICIENT";
    public const string ExchangeInsufficientExperience = "E_EXCHANGE_INSUFFICIENT_EXPERIENCE";
    /// <summary>
    /// The value says only BLUEPRINT, without the accessory that the name adds.
    /// </summary>
    public const string ExchangeAccessoryBluePrintNotExist = "E_EXCHANGE_BLUEPRINT_NOT_EXIST";
    /// <summary>
    /// The value leaves out EXCLUSIVE; the name is the narrower of the two.
    /// </summary>
    public const string ExchangeExistExclusiveDecoration = "E_EXCHANGE_EXIST_DECORATION";
    public const string IncreaseShipExperienceInvalidItem = "E_INCREASE_SHIP_EXPERIENCE_INVALID_ITEM";
    public const string IncreaseShipExperienceInsufficient = "E_INCREASE_SHIP_EXPERIENCE_INSUFFICIENT";
    public const string IncreaseShipExperienceFailed = "E_INCREASE_SHIP_EXPERIENCE_FAILED";

    // Expeditions
    public const string ExpeditionInvalidId = "E_EXPEDITIOIN_INVALID_ID";
    public const string ExpeditionShipCountMismatch = "E_EXPEDITION_SHIP_COUNT_MISMATCH";
    public const string ExpeditionInvalidShip = "E_EXPEDITION_INVALID_SHIP";
    public const string ExpeditionShipLocked = "E_EXPEDITION_SHIP_LOCKED";
    public const string ShipInExpedition = "E_SHIP_IN_EXPEDITION";
    /// <summary>
    /// Easily confused with ExpeditionCanJoin below, which says the opposite yet is an error code
    /// as well; check which one a branch means.
    /// </summary>
    public const string ExpeditionCannotJoin = "E_EXPEDITION_CANNOT_JOIN";
    public const string ExpeditionDbError = "E_EXPEDITION_DB_ERROR";
    /// <summary>
    /// The opposite of ExpeditionFinished: this one says that the expedition isn't done, the other
    /// that it is.
    /// </summary>
    public const string ExpeditionNotFinish = "E_EXPEDITION_NOT_FINISH";
    public const string ExpeditionCheckConditionFailed = "E_EXPEDITION_CHECK_CONDITION_FAILED";
    public const string ExpeditionCanJoin = "E_EXPEDITION_CAN_JOIN";
    public const string ExpeditionFinished = "E_EXPEDITION_FINISHED";
    public const string ExpeditionCostNotEnough = "E_EXPEDITION_COST_NOT_ENOUGH";
    public const string ExpeditionTeamCountFull = "E_EXPEDITION_TEAM_COUNT_FULL";
    public const string ExpeditionCampaignError = "E_EXPEDITION_CAMPAIGN_ERROR";
    public const string ExpeditionShipNotRepaired = "E_EXPEDITION_SHIP_NOT_REPAIRED";

    // Campaigns
    public const string CampaignInsufficientCost = "E_CAMPAIGN_INSUFFICIENT_COST";
    public const string CampaignPreconditionMismatch = "E_CAMPAIGN_PRECONDITION_MISMATCH";
    public const string CampaignFriendShipCooldown = "E_CAMPAIGN_FRIEND_SHIP_COOLDOWN";
    public const string CampaignTimeoutOrInvalid = "E_CAMPAIGN_TIMEOUT_OR_INVALID";
    public const string CampaignInvalidRecord = "E_CAMPAIGN_INVALID_RECORD";
    /// <summary>
    /// In this and the next two constants the name has Compaign while the value has CAMPAIGN.
    /// </summary>
    public const string CampaignPassCompaignInvalidResult = "E_CAMPAIGN_PASS_CAMPAIGN_INVALID_RESULT";
    public const string CampaignPassCompaignNotSatisfied = "E_CAMPAIGN_PASS_CAMPAIGN_NOT_SATISFIED";
    public const string CampaignPassCompaignAlready = "E_CAMPAIGN_PASS_CAMPAIGN_ALREADY";
    public const string CampaignRemoveFriendShipCooldownInsufficient = "E_CAMPAIGN_REMOVE_FRIEND_SHIP_COOLDOWN_INSUFFICIENT";
    public const string CampaignInvalidBattleId = "E_CAMPAIGN_INVALID_BATTLE_ID";
    public const string CampaignDayEnterCountFull = "E_CAMPAIGN_DAY_ENTER_COUNT_FULL";
    public const string CampaignInvalidShip = "E_CAMPAIGN_INVALID_SHIP";
    public const string CampaignShipLocked = "E_CAMPAIGN_SHIP_LOCKED";
    /// <summary>
    /// The value starts with E_CAMPAING_, so it is the one campaign code that a prefix test on
    /// E_CAMPAIGN_ misses.
    /// </summary>
    public const string CampaignShipInExpedition = "E_CAMPAING_SHIP_IN_EXPEDITION";

    // Ranks
    public const string CannotFindRank = "E_CANNOT_FIND_RANK";
    /// <summary>
    /// Separate from UpdateRankFailed, so a caller can tell a rank that needs no change from an
    /// update that went wrong.
    /// </summary>
    public const string NoNeedToUpdateRank = "E_NO_NEED_TO_UPDATE_RANK";
    public const string UpdateRankFailed = "E_UPDATE_RANK_FAILED";

    // Seasons
    public const string SeasonShipLevelNotMatch = "E_SEASON_SHIP_LEVEL_NOT_MATCH";
    public const string SeasonNotBegin = "E_SEASON_NOT_BEGIN";
    public const string SeasonAlreadyEnd = "E_SEASON_ALREADY_END";
    /// <summary>
    /// A third state beside not begun and already ended; a check for a closed season has to
    /// consider all three codes.
    /// </summary>
    public const string SeasonNotOpen = "E_SEASON_NOT_OPEN";
    public const string SeasonInvalidConfig = "E_SEASON_INVALID_CONFIG";
    /// <summary>
    /// The name has Invaild and the value INVALID, the reverse of the login codes.
    /// </summary>
    public const string SeasonInvaildSeasonId = "E_SEASON_INVALID_SEASON_ID";
    public const string SeasonAlreadyRewarded = "E_SEASON_ALREADY_REWARDED";
}
