using System.Text.Json.Serialization;
using Ostrel.Server.Store;

namespace Ostrel.Server.Mail;

/// <summary>The letters that a player has not thrown away.</summary>
[SavedAs("Mailbox")]
public sealed class Mailbox
{
    public List<Letter> Letters { get; set; } = [];
}

/// <summary>A letter from the game. Its texts are keys of the text table.</summary>
public sealed class Letter
{
    public string Id { get; set; } = "";

    public string Title { get; set; } = "";

    public string Text { get; set; } = "";

    /// <summary>Marks the kinds of letters that clients treat specially.</summary>
    public long Kind { get; set; }

    public long SentAt { get; set; }

    public bool IsRead { get; set; }

    public bool IsTaken { get; set; }

    /// <summary>When the player collected what was enclosed.</summary>
    public long TakenAt { get; set; }

    public List<Gift> Gifts { get; set; } = [];

    /// <summary>Something is enclosed that the player has not collected.</summary>
    [JsonIgnore]
    public bool HoldsGifts => !IsTaken && Gifts.Count > 0;

    public sealed record Gift(long Item, long Amount, long Duration = 0);
}
