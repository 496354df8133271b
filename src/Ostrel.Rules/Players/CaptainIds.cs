namespace Ostrel.Rules.Players;

/// <summary>
/// The last hundred player ids of each server belong to its computer captains, so that every screen can tell them from people,
/// whatever message names them.
/// </summary>
public static class CaptainIds
{
    public const long AccountsOfAServer = 100_000,
        FirstAccount = 99_900;

    public static bool IsComputer(long playerId) => playerId % AccountsOfAServer >= FirstAccount;

    /// <param name="number">From 0 to 99.</param>
    public static long Of(ushort serverId, long number) => (serverId * AccountsOfAServer) + FirstAccount + number;
}
