/*
 * Supplies the string codes for failed logins, connections, account links, names, sign-ins,
 * partner binding and invite codes. The members are compile-time constants, so there is no state
 * and no order of calls. A constant is copied into each assembly that uses it, so a changed value
 * reaches a caller only when that caller is rebuilt. No two values here are equal, so each code
 * stands for one case.
 */
namespace Orvanta.Common;

/// <summary>Errors of login, connection and accounts.</summary>
public static partial class Constants
{
    // Login and account
    public const string LoginInvalidToken = "E_LOGIN_INVAILD_TOKEN";
    /// <summary>
    /// The name reads Invalid but the value reads INVAILD, as do the token, parameter and account
    /// codes beside it. Search for the code by its value.
    /// </summary>
    public const string LoginInvalidSign = "E_LOGIN_INVAILD_SIGN";
    public const string LoginInvalidParameter = "E_LOGIN_INVAILD_PARAMETER";
    public const string LoginInvalidAccount = "E_LOGIN_INVAILD_ACCOUNT";
    public const string LoginExpiredToken = "E_LOGIN_EXPIRED_TOKEN";
    public const string LoginAuthenticationEmpty = "E_LOGIN_AUTHENTICATION_EMPTY";
    public const string LoginAuthenticationFailed = "E_LOGIN_AUTHENTICATION_FAILED";
    /// <summary>
    /// Spelled INVALID, unlike the four INVAILD codes above: a prefix test on E_LOGIN_INVALID
    /// matches this one and none of those.
    /// </summary>
    public const string LoginInvalidMainDomain = "E_LOGIN_INVALID_MAIN_DOMAIN";
    /// <summary>
    /// Joins two cases, so the receiver can't tell a missing player from a disabled one;
    /// PlayerDisabled names the second alone.
    /// </summary>
    public const string PlayerNotFoundOrDisabled = "E_PLAYER_NOT_FOUND_OR_DISABLED";
    public const string LoginAppIdMismatch = "E_LOGIN_APPID_MISMATCH";
    public const string LoginNeedAuthentication = "E_LOGIN_NEED_AUTHENTICATION";
    public const string LoginFallbackToDevice = "E_LOGIN_FALLBACK_TO_DEVICE";

    // Connection and player state
    public const string RuntimeException = "E_RUNTIME_EXCEPTION";
    public const string RequestTimeout = "E_REQUEST_TIMEOUT";
    public const string VersionMismatch = "E_VERSION_MISMATCH";
    /// <summary>
    /// The value ends in the plural PARAMETERS, and it is distinct from the login's own parameter
    /// code.
    /// </summary>
    public const string InvalidInputParameter = "E_INVALID_INPUT_PARAMETERS";
    public const string PlayerDisabled = "E_PLAYER_DISABLED";
    public const string PlayerFreezed = "E_PLAYER_FREEZED";
    public const string TokenNotSet = "E_TOKEN_NOT_SET";
    /// <summary>
    /// Distinct from TokenNotSet and LoginInvalidToken; a handler for token trouble has to test
    /// each value.
    /// </summary>
    public const string BadToken = "E_BAD_TOKEN";
    public const string DuplicateConnection = "E_DUPLICATE_CONNECTION";
    public const string KickOffByMaster = "E_KICK_OFF_BY_MASTER";
    public const string KickOffByChangedName = "E_KICK_OFF_BY_CHANGED_NAME";
    /// <summary>
    /// Sign-in has its own SignedDbError, so a test for this value doesn't cover that case.
    /// </summary>
    public const string DatabaseError = "E_DB_ERROR";
    public const string HttpRequestFailed = "E_HTTP_REQUEST_FAILED";
    public const string GetConnectTokenFailed = "E_GET_CONNECT_TOKEN_FAILED";
    public const string GetConnectTokenServerNotFound = "E_GET_CONNECT_TOKEN_SERVER_NOT_FOUND";
    public const string ServerNotOpen = "E_SERVER_NOT_OPEN";

    // Account linking
    public const string LinkAccountInvalidToken = "E_LINK_ACCOUNT_INVALID_TOKEN";
    public const string PlayerDomainAccountAlreadyLinked = "E_PLAYER_DOMAIN_ACCOUNT_ALREADY_LINKED";
    public const string CanOnlyLinkAccountFromDevice = "E_CAN_ONLY_LINK_ACCOUNT_FROM_DEVICE";
    public const string UpdateAccountPlayerIdFailed = "E_UPDATE_ACCOUNT_PLAYER_ID_FAILED";

    // New player and names
    public const string UnexpectedNewbieStep = "E_UNEXPECTED_NEWBIE_STEP";
    public const string InvalidPlayerNameFormat = "E_INVALID_PLAYER_NAME_FORMAT";
    /// <summary>
    /// This value is also the start of E_INVALID_PLAYER_NAME_FORMAT, so a prefix test would take
    /// both; compare the whole string.
    /// </summary>
    public const string InvalidPlayerName = "E_INVALID_PLAYER_NAME";
    public const string DuplicatePlayerName = "E_DUPLICATE_PLAYER_NAME";

    // Linkage and sign-in
    public const string LinkageBindFailed = "E_LINKAGE_BIND_FAILED";
    public const string SignedConfigError = "E_SIGNED_CONFIG_ERROR";
    public const string SignedAlreadySigned = "E_SIGNED_ALREADY_SIGNED";
    /// <summary>
    /// Differs from the next code only in COUNT against COST: one is short of replenishments, the
    /// other of their price.
    /// </summary>
    public const string SignedReplenishCountNotEnough = "E_SIGNED_REPLENISH_COUNT_NOT_ENOUGH";
    public const string SignedReplenishCostNotEnough = "E_SIGNED_REPLENISH_COST_NOT_ENOUGH";
    public const string SignedDbError = "E_SIGNED_DB_ERROR";
    public const string SignedFull = "E_SIGNED_FULL";

    // Partner-game binding
    public const string CorvexHasBind = "E_CORVEX_HAS_BIND";
    public const string CorvexHasUsed = "E_CORVEX_HAS_USED";
    public const string CorvexError = "E_CORVEX_ERROR";
    public const string CorvexConditionNot = "E_CORVEX_CONDITION_NOT";
    public const string CorvexBindFailed = "E_CORVEX_BIND_FAILED";
    public const string CorvexNotOpen = "E_CORVEX_NOT_OPEN";

    // Invite codes
    public const string InviteCodeInvalid = "E_INVITE_CODE_INVALID";
    public const string InviteCodeSelf = "E_INVITE_CODE_SELF";
    public const string InviteCodeUsed = "E_INVITE_CODE_USED";
    public const string InviteCodeRunOut = "E_INVITE_CODE_RUN_OUT";
}
