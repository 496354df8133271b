using Orvanta.Common.proto;
using Ostrel.Rules.Social;

namespace Ostrel.Client.Social;

/// <summary>A line of any chat, as the screens show it.</summary>
/// <param name="PlayerId">Who wrote it.</param>
/// <param name="Message">What he typed: text, never markup.</param>
/// <param name="Shared">An accessory that the line shows, as it was then.</param>
public sealed record ChatMsg_t(
    long PlayerId,
    string PlayerName,
    string PlayerNation,
    long VIPExp,
    string Message,
    PlayerAccessory? Shared,
    long CreateAt
)
{
    public bool IsOwn => PlayerId == UserData.Instance.Info?.Id;

    /// <summary>For places that have room for one line only.</summary>
    public string Brief =>
        Localized.Text("ui_label_value", PlayerName, Message)
        + (Shared is null ? "" : $" [{Localized.Text(ItemManager.GetAccessory(Shared.PiAccessoryId)!.NameKey)}]");

    public static ChatMsg_t From(TextMessage line) =>
        From(
            line.Sender,
            line.SenderName,
            line.SenderNation,
            line.SenderVipExperience,
            Protobuf.Deserialize<string>(line.Content),
            line.Timestamp
        );

    public static ChatMsg_t From(FleetMessage line) =>
        From(line.PlayerId, line.Name, line.Nation, line.VIPExperience, line.Message, line.CreatedAt);

    /// <param name="sender">His record, if he is still known.</param>
    public static ChatMsg_t From(FriendManager.Message line, PlayerInfo? sender) =>
        From(line.PlayerId, sender?.Name, sender?.Nation, sender?.VipExperience ?? 0, line.Text, line.CreatedAt);

    private static ChatMsg_t From(long playerId, string? name, string? nation, long vipExperience, string? line, long createdAt)
    {
        (string text, string? id, string? link) = AccessoryLink.Split(line ?? "");
        PlayerAccessory? shared = AccessoryLink.Read(id);
        // Whatever the server lets through: what isn't known here is a word like any other.
        if (id is not null && (shared is null || ItemManager.GetAccessory(shared.PiAccessoryId) is null))
            (shared, text) = (null, $"{text} [{link}]");
        return new(playerId, name ?? "", nation ?? "", vipExperience, ForbiddenWords.Mask(text), shared, createdAt);
    }
}
