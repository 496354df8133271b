namespace Ostrel.Client.Tests.Mishaps;

/// <summary>What can go wrong when the server is asked for something.</summary>
public enum Mishap
{
    /// <summary>The server says no: what the player saw is no longer true.</summary>
    Refused,

    /// <summary>The server has done it, but the link breaks before the answer has arrived, and is back after 3 s.</summary>
    AnswerLost,

    /// <summary>The link breaks before the server hears of it, and is back after 3 s.</summary>
    NeverArrived,

    /// <summary>The server has done it, and the link stays away until the player has to log in again.</summary>
    BackTooLate,

    /// <summary>The server has done it, but the player closes the game before the answer has arrived, and starts it again.</summary>
    Closed,

    /// <summary>The server has done it, but restarts before the answer has arrived, as for an update.</summary>
    Restarted,

    /// <summary>The player clicks twice.</summary>
    Twice,

    /// <summary>The player is taken to another scene before the answer arrives, as when his team leader starts.</summary>
    TakenAway,
}
