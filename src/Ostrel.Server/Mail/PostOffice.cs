using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Mail;

/// <summary>Brings letters to players, and hands over what is enclosed.</summary>
public sealed class PostOffice(GameWorld world)
{
    private static readonly TimeSpan s_letterLasts = TimeSpan.FromDays(30);

    private IExpiringRewards[] ExpiringRewards => field ??= world.All<IExpiringRewards>();

    /// <param name="title">Key of a text, as is <paramref name="text"/>.</param>
    public void Send(Player receiver, string title, string text, IEnumerable<PlayerItem> gifts)
    {
        var letter = new Letter
        {
            Id = receiver.NewId().ToString(),
            Title = title,
            Text = text,
            SentAt = world.Clock.UnixNow,
            Gifts = Enclose(gifts),
        };
        receiver.Get<Mailbox>().Letters.Add(letter);
        receiver.Collect(Commands.Mail.MailsAdded, news => news.Mails.Add(HeadOf(receiver, letter)));
    }

    /// <summary>Sends the player all that he has earned and can no longer collect where it was to be had.</summary>
    public void ForwardRewards(Player player)
    {
        foreach (IExpiringRewards office in ExpiringRewards)
            office.Expire(player);
    }

    /// <summary>Brings rewards of something that is over. They join those in a letter of the same kind that is still unopened.</summary>
    /// <param name="title">Key of a text. The letter's text has the same key with "_text".</param>
    /// <param name="rewards">None sends no letter.</param>
    public void SendUncollected(Player receiver, string title, IEnumerable<PlayerItem> rewards)
    {
        List<PlayerItem> left = [.. rewards];
        if (left.Count == 0)
            return;
        Letter? unopened = Letters(receiver).Find(letter => letter.Title == title && letter is { IsRead: false, IsTaken: false });
        PlayerItem[] gifts =
        [
            .. left.Concat(unopened is null ? [] : GiftsOf(unopened))
                .GroupBy(
                    gift => (gift.Id, gift.Duration),
                    (kind, same) =>
                        new PlayerItem
                        {
                            Id = kind.Id,
                            Value = same.Sum(gift => gift.Value),
                            Duration = kind.Duration,
                        }
                ),
        ];
        if (unopened is null)
            Send(receiver, title, title + "_text", gifts);
        else
            (unopened.SentAt, unopened.Gifts) = (world.Clock.UnixNow, Enclose(gifts));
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
        foreach (Letter letter in Letters(player).Where(letter => letter.HoldsGifts && (ids.Count == 0 || ids.Contains(letter.Id))))
        {
            (letter.IsTaken, letter.IsRead, letter.TakenAt) = (true, true, world.Clock.UnixNow);
            reply.EnclosureItems.AddRange(world.Grants.Give(player, GiftsOf(letter), ItemChangedReason.ReasonMailTaken));
            reply.OpenMails.Ids.Add(letter.Id);
        }
        return reply;
    }

    public CommonResponse Delete(Player player, IReadOnlyList<string> ids)
    {
        List<Letter> letters = Letters(player);
        if (letters.Exists(letter => ids.Contains(letter.Id) && letter.HoldsGifts))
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

    private static List<Letter.Gift> Enclose(IEnumerable<PlayerItem> gifts) =>
        [.. gifts.Select(gift => new Letter.Gift(gift.Id, gift.Value, gift.Duration))];

    /// <summary>Letters wait for long, and an update may have removed an item since: the rest must still be there to collect.</summary>
    private IEnumerable<PlayerItem> GiftsOf(Letter letter) =>
        letter
            .Gifts.Where(gift => world.Tables.Catalogue.Items.ContainsKey(gift.Item))
            .Select(gift => new PlayerItem
            {
                Id = gift.Item,
                Value = gift.Amount,
                Duration = gift.Duration,
                Attributes = "",
            });

    /// <summary>The time of a letter with gifts begins when they are collected: the player may still want to read it.</summary>
    private long ExpiryOf(Letter letter) =>
        (letter.HoldsGifts ? world.Clock.UnixNow : Math.Max(letter.SentAt, letter.TakenAt)) + (long)s_letterLasts.TotalMilliseconds;

    private MailHead HeadOf(Player receiver, Letter letter) =>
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
            // Clients hide letters from the future, such as those of a clock that was ahead.
            CreatedAt = Math.Min(letter.SentAt, world.Clock.UnixNow),
            ExpiredAt = ExpiryOf(letter),
            SystemMailId = letter.Kind,
        };
}
