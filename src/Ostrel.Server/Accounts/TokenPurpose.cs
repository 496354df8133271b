namespace Ostrel.Server.Accounts;

/// <summary>What a token is good for.</summary>
public enum TokenPurpose
{
    /// <summary>Stands for the account's owner in web requests.</summary>
    Login = 1,

    /// <summary>Opens service connections, again after each loss.</summary>
    Connect = 2,
}
