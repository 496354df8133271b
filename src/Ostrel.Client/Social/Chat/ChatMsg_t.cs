using Orvanta.Common.Net;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>A line of any chat, as the screens show it.</summary>
/// <param name="PlayerId">Who wrote it.</param>
/// <param name="Message">What he typed: text, never markup.</param>
public sealed record ChatMsg_t(long PlayerId, string PlayerName, string PlayerNation, long VIPExp, string Message, long CreateAt)
{
    public bool IsOwn => PlayerId == UserData.Instance.Info?.Id;

    public static ChatMsg_t From(TextMessage line) =>
        new(
            line.Sender,
            line.SenderName ?? "",
            line.SenderNation ?? "",
            line.SenderVipExperience,
            ForbiddenWords.Mask(Protobuf.Deserialize<string>(line.Content)),
            line.Timestamp
        );

    public static ChatMsg_t From(FleetMessage line) =>
        new(line.PlayerId, line.Name ?? "", line.Nation ?? "", line.VIPExperience, ForbiddenWords.Mask(line.Message ?? ""), line.CreatedAt);

    /// <param name="sender">His record, if he is still known.</param>
    public static ChatMsg_t From(FriendManager.Message line, PlayerInfo? sender) =>
        new(
            line.PlayerId,
            sender?.Name ?? "",
            sender?.Nation ?? "",
            sender?.VipExperience ?? 0,
            ForbiddenWords.Mask(line.Text),
            line.CreatedAt
        );
}
