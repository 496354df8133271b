using Ostrel.Server.Store;

namespace Ostrel.Server.Social;

/// <summary>Whom a player knows, and what came from them. Both sides have a record.</summary>
[SavedAs("Friendship")]
public sealed class Friendship
{
    public List<long> Friends { get; set; } = [];

    /// <summary>Who wants to be this player's friend.</summary>
    public List<long> Invitations { get; set; } = [];

    /// <summary>Whom this player has asked.</summary>
    public List<long> Asked { get; set; } = [];

    public List<Gift> Gifts { get; set; } = [];

    /// <summary>When a gift went to whom.</summary>
    public Dictionary<long, long> GiftsSent { get; set; } = [];

    /// <summary>Lines to the player that his client may not have yet.</summary>
    public List<Line> Lines { get; set; } = [];

    public sealed class Gift
    {
        public long From { get; set; }

        public long SentAt { get; set; }

        public bool IsTaken { get; set; }
    }

    public sealed record Line(long From, string Text, long SentAt)
    {
        /// <summary>It has been sent in an answer to the player's client.</summary>
        public bool IsTold { get; set; }
    }
}
