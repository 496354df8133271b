/*
 * Supplies the codes for refused actions between players: fleets, chat, friends, teams and rooms.
 * Teams and rooms have parallel sets, so a missing team while queueing is
 * E_TEAM_QUEUE_NOT_HAVE_TEAM in one and E_ROOM_QUEUE_NOT_HAVE_TEAM in the other. A change to how
 * one set is handled usually needs a look at its twin. The values are complete keys, except
 * TeamInviteeInScene, which is a pattern to be filled in first.
 */
namespace Orvanta.Common;

/// <summary>Errors between players.</summary>
public static partial class Constants
{
    // Fleets
    public const string PlayerNotFleetLeader = "E_PLAYER_NOT_FLEET_LEADER";
    public const string PlayerNotFleetMember = "E_PLAYER_NOT_FLEET_MEMBER";
    /// <summary>
    /// Mentions no fleet in name or value, although it stands with the fleet codes.
    /// </summary>
    public const string InvalidNameLen = "E_INVALID_NAME_LEN";
    public const string CreateFleetInsufficient = "E_CREATE_FLEET_INSUFFICIENT";
    public const string InvalidFleetNameFormat = "E_INVALID_FLEET_NAME_FORMAT";
    public const string FleetNameUsed = "E_FLEET_NAME_USED";
    public const string FleetCannotAppointYouself = "E_FLEET_CANNOT_APPOINT_YOURSELF";
    public const string LeaveFleetBeforeCreate = "E_LEAVE_FLEET_BEFORE_CREATE";
    /// <summary>
    /// Says the same as the code above, that the player is still in a fleet, but for joining
    /// instead of creating.
    /// </summary>
    public const string LeaveFleetBeforeJoin = "E_LEAVE_FLEET_BEFORE_JOIN";
    public const string JoinFleetFrequent = "E_JOIN_FLEET_FREQUENTLY";
    public const string FleetNotAllowJoin = "E_FLEET_NOT_ALLOW_JOIN";
    public const string ReachMaxFleetMembers = "E_REACH_MAX_FLEET_MEMBERS";
    public const string LeaderNotAllowLeave = "E_LEADER_NOT_ALLOW_LEAVE";
    public const string FleetNotExists = "E_FLEET_NOT_EXISTS";
    public const string InvalidFleetStatus = "E_INVALID_FLEET_STATUS";
    public const string FleetChangeSameBadge = "E_FLEET_CHANGE_SAME_BADGE";
    public const string ChangeFleetInfoInvalid = "E_CHANGE_FLEET_INFO_INVALID";

    // Chat
    public const string MessageIntervalLimited = "E_MESSAGE_INTERVAL_LIMITED";
    public const string MessageLengthLimited = "E_MESSAGE_LENGTH_LIMITED";
    public const string MessagePlayerSilence = "E_MESSAGE_PLAYER_SILENCE";
    public const string MessageDuplicate = "E_MESSAGE_DUPLICATE";

    // Friends
    public const string FriendInvited = "E_FRIEND_INVITED";
    public const string FriendNotFriend = "E_FRIEND_NOT_FRIEND";
    public const string FriendAlreadyFriend = "E_FRIEND_ALREADY_FRIEND";
    public const string FriendReachLimit = "E_FRIEND_REACH_LIMIT";
    /// <summary>
    /// Here the other player's list is full; in FriendReachLimit it is the player's own.
    /// </summary>
    public const string FriendOtherReachLimit = "E_FRIEND_OTHER_REACH_LIMIT";
    public const string FriendPlayerNotExists = "E_FRIEND_PLAYER_NOT_EXISTS";
    /// <summary>
    /// The name has Youself and the value YOURSELF, as with the fleet appointment code.
    /// </summary>
    public const string FriendInviteYouself = "E_FRIEND_INVITE_YOURSELF";
    public const string FriendInvitationInvalid = "E_FRIEND_INVITATION_INVALID";
    public const string FriendGiftAlreadySent = "E_FRIEND_GIFT_ALREADY_SENT";
    public const string FriendGiftInvalid = "E_FRIEND_GIFT_INVALID";
    /// <summary>
    /// The value reads GITF, so a prefix test on E_FRIEND_GIFT_ finds the two gift codes above but
    /// not this one.
    /// </summary>
    public const string FriendGiftCountFull = "E_FRIEND_GITF_COUNT_FULL";
    public const string FriendCannotRemoveSystemFriend = "E_FRIEND_CANNOT_REMOVE_SYSTEM_FRIEND";
    public const string FriendSendAllGiftClosed = "E_FRIEND_SEND_ALL_GIFT_CLOSED";
    /// <summary>
    /// The value ends in ENGOUTH; a suffix test on _NOT_ENOUGH passes it by.
    /// </summary>
    public const string FriendCostNotEnough = "E_FRIEND_COST_NOT_ENGOUTH";
    public const string FriendInvitationRejectCooldown = "E_FRIEND_INVITATION_REJECT_COOLDOWN";

    // Teams
    public const string TeamInviteeOffline = "E_TEAM_INVITEE_OFFLINE";
    public const string TeamInviteeHaveTeam = "E_TEAM_INVITEE_HAVE_TEAM";
    public const string TeamInviterNotHaveTeam = "E_TEAM_INVITER_NOT_HAVE_TEAM";
    public const string TeamInviterNotLeader = "E_TEAM_INVITER_NOT_LEADER";
    public const string TeamMemberFull = "E_TEAM_MEMBER_FULL";
    public const string TeamInvalidModeId = "E_TEAM_INVALID_MODE_ID";
    /// <summary>
    /// The value reads IVITEE, unlike the other invitee codes of teams.
    /// </summary>
    public const string TeamInviteeNotFriend = "E_TEAM_IVITEE_NOT_FRIEND";
    public const string TeamQueueNotHaveTeam = "E_TEAM_QUEUE_NOT_HAVE_TEAM";
    public const string TeamQueueNotLeader = "E_TEAM_QUEUE_NOT_LEADER";
    public const string TeamInviterIsNewbie = "E_TEAM_INVITER_IS_NEWBIE";
    public const string TeamInviteeIsNewbie = "E_TEAM_INVITEE_IS_NEWBIE";
    public const string TeamInvalidInvitee = "E_TEAM_INVALID_INVITEE";
    public const string TeamAlreadyInvite = "E_TEAM_ALREADY_INVITE";
    public const string TeamNotHaveBridgeSailor = "E_TEAM_NOT_HAVE_BRIDGE_SAILOR";
    /// <summary>
    /// A format pattern: string.Format with 3 gives E_TEAM_INVITEE_IN_SCENE_3. Comparing a reply
    /// with the raw constant fails once {0} has been filled in.
    /// </summary>
    public const string TeamInviteeInScene = "E_TEAM_INVITEE_IN_SCENE_{0}";
    public const string TeamNotReady = "E_TEAM_NOT_READY";
    /// <summary>
    /// The code without a role; an inviter and a queueing player without a team have their own.
    /// </summary>
    public const string PlayerNotHaveTeam = "E_PLAYER_NOT_HAVE_TEAM";
    /// <summary>
    /// The value lacks TEAM, so it falls outside the E_TEAM_ prefix.
    /// </summary>
    public const string TeamReadyStatusChangeShip = "E_READY_STATUS_CHANGE_SHIP";
    public const string TeamShipLevelHugeGap = "E_TEAM_SHIP_LEVEL_HUGE_GAP";
    public const string TeamRankingDisabled = "E_TEAM_RANKING_DISABLED";

    // Rooms
    public const string PlayerInRoom = "E_PLAYER_IN_ROOM";
    /// <summary>
    /// The value reads PLAYERE, so a prefix test on E_PLAYER_ misses it.
    /// </summary>
    public const string PlayerOffline = "E_PLAYERE_OFFLINE";
    /// <summary>
    /// The value has a hyphen between NOT and IN; splitting on underscores yields NOT-IN as one
    /// piece.
    /// </summary>
    public const string PlayerNotInRoom = "E_PLAYER_NOT-IN_ROOM";
    public const string PlayerIsNotHouseholder = "E_PLAYER_NOT_HOSEHOLDER";
    public const string RoomCardInsufficient = "E_ROOMCARD_INSUFFICIENT";
    public const string RoomInvalidInvitee = "E_ROOM_INVALID_INVITEE";
    /// <summary>
    /// The name speaks of the invite, the value of the INVITEE.
    /// </summary>
    public const string RoomInviteFrequently = "E_ROOM_INVITEE_FREQUENTLY";
    public const string RoomAppointPlayerNoCard = "E_ROOM_APPOINT_PLAYER_NO_CARD";
    public const string RoomInvalidModeId = "E_ROOM_INVALID_MODE_ID";
    public const string RoomAlreadyInvite = "E_ROOM_ALREADY_INVITE";
    public const string RoomNotExist = "E_ROOM_NOT_EXIST";
    public const string RoomMemberFull = "E_ROOM_MEMBER_FULL";
    public const string RoomIsFinghting = "E_ROOM_IS_FIGHTING";
    public const string RoomOppositeMemberFull = "E_ROOM_OPPOSITE_MEMBER_FULL";
    public const string PlayerNotFree = "E_PLAYER_NOT_FREE";
    public const string RoomInviteeHaveTeam = "E_ROOM_INVITEE_HAVE_TEAM";
    public const string RoomInviterNotHaveTeam = "E_ROOM_INVITER_NOT_HAVE_TEAM";
    /// <summary>
    /// Not the same as RoomInvalidInvitee: that value has INVITEE, this one IVITEE. Code that
    /// reacts to a bad invitee has to test both.
    /// </summary>
    public const string RoomInvalidInviteed = "E_ROOM_INVALID_IVITEE";
    public const string RoomQueueNotHaveTeam = "E_ROOM_QUEUE_NOT_HAVE_TEAM";
    public const string RoomQueueNotLeader = "E_ROOM_QUEUE_NOT_LEADER";
    public const string RoomNotReady = "E_ROOM_NOT_READY";
}
