namespace Ostrel.Client.Online;

/// <summary>What the account service replied to the last login.</summary>
public sealed class AccountState
{
    public static AccountState Current => Scope.Program.Get<AccountState>();

    /// <summary>Id of the game server of this login; it begins the keys of what is kept for each server.</summary>
    public string ServerId { get; set; } = "100";

    /// <summary>The player's age, where an account service knows it.</summary>
    public string Age { get; set; } = "0";

    /// <summary>"1" or "2" while the account service keeps a minor from playing.</summary>
    public string GameState { get; set; } = "0";
}
