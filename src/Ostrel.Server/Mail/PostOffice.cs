using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Mail;

/// <summary>Brings letters to players, and hands over what is enclosed.</summary>
public sealed class PostOffice(GameWorld world)
{
    private static readonly TimeSpan LetterLasts = TimeSpan.FromDays(30);

    /// <param name="title">Key of a text, as is <paramref name="text"/>.</param>
    public void Send(Player receiver, string title, string text, IEnumerable<PlayerItem> gifts)
    {
        var letter = new Letter
        {
            Id = receiver.NewId().ToString(),
            Title = title,
            Text = text,
            SentAt = world.Clock.UnixNow,
        };
        letter.Gifts.AddRange(gifts.Select(gift => new Letter.Gift(gift.Id, gift.Value, gift.Duration)));
        receiver.Get<Mailbox>().Letters.Add(letter);
        receiver.Collect(Commands.Mail.MailsAdded, news => news.Mails.Add(HeadOf(receiver, letter)));
    }

    public MailHeadList Heads(Player player)
    {
        var heads = new MailHeadList();
        heads.Mails.AddRange(Letters(player).Select(letter => HeadOf(player, letter)));
        return heads;
    }

    public GetMailBodyResponse Read(Player player, string? id)
    {
        Letter letter = Letters(player).Find(held => held.Id == id) ?? throw new Refusal(nameof(CommonErrorCode.MAIL_ID_NOT_EXIST));
        letter.IsRead = true;
        var body = new GetMailBodyResponse
        {
            Error = CommonErrorCode.ErrorNone,
            Id = id,
            Content = letter.Text,
            Enclosure = new MailEnclosure(),
        };
        body.Enclosure.Items.AddRange(GiftsOf(letter));
        return body;
    }

    /// <summary>Hands over what letters hold, each once.</summary>
    /// <param name="ids">Null for all letters.</param>
    public GetMailEnclosuresResponse Take(Player player, IReadOnlyList<string> ids)
    {
        var reply = new GetMailEnclosuresResponse
        {
            Error = CommonErrorCode.ErrorNone,
            OpenMails = new MailIds(),
            ItemMaxMails = new MailIds(),
        };
        foreach (
            Letter letter in Letters(player)
                .Where(letter => letter is { IsTaken: false, Gifts.Count: > 0 } && (ids.Count == 0 || ids.Contains(letter.Id)))
        )
        {
            (letter.IsTaken, letter.IsRead) = (true, true);
            reply.EnclosureItems.AddRange(world.Grants.Give(player, GiftsOf(letter), ItemChangedReason.ReasonMailTaken));
            reply.OpenMails.Ids.Add(letter.Id);
        }
        return reply;
    }

    public CommonResponse Delete(Player player, IReadOnlyList<string> ids)
    {
        List<Letter> letters = Letters(player);
        if (letters.Exists(letter => ids.Contains(letter.Id) && letter is { IsTaken: false, Gifts.Count: > 0 }))
            throw new Refusal(nameof(CommonErrorCode.MAIL_ENCLOSURE_NOT_TOKEN));
        letters.RemoveAll(letter => ids.Contains(letter.Id));
        return new CommonResponse { Error = CommonErrorCode.ErrorNone };
    }

    private List<Letter> Letters(Player player)
    {
        List<Letter> letters = player.Get<Mailbox>().Letters;
        letters.RemoveAll(letter => ExpiryOf(letter) <= world.Clock.UnixNow);
        return letters;
    }

    private static IEnumerable<PlayerItem> GiftsOf(Letter letter) =>
        letter.Gifts.Select(gift => new PlayerItem
        {
            Id = gift.Item,
            Value = gift.Amount,
            Duration = gift.Duration,
            Attributes = "",
        });

    private static long ExpiryOf(Letter letter) => letter.SentAt + (long)LetterLasts.TotalMilliseconds;

    private static MailHead HeadOf(Player receiver, Letter letter) =>
        new()
        {
            Id = letter.Id,
            SenderId = Constants.SYSTEM_PLAYER_ID,
            SenderName = "mail_sender",
            ReceiverId = receiver.Id,
            Title = letter.Title,
            ReadState = letter.IsRead ? MailState.MailStateRead : MailState.MailStateNew,
            EnclosureState =
                letter.Gifts.Count == 0 ? EnclosureState.EnclosureStateEmpty
                : letter.IsTaken ? EnclosureState.EnclosureStateTaken
                : EnclosureState.EnclosureStateNew,
            CreatedAt = letter.SentAt,
            ExpiredAt = ExpiryOf(letter),
            SystemMailId = letter.Kind,
        };
}
