/*
 * Keeps the letter heads in UserData: a fetch replaces the whole list, and pushed news are merged
 * into it. Both then announce a topic, so that listeners read the list anew.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>The heads of the player's letters.</summary>
public sealed class MailManager
{
    public static MailManager Instance => Scope.Login.Get<MailManager>();

    private static List<MailHead> Mails => UserData.Instance.Mail ??= [];

    public void InitMailHeadList() =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Mail.GetMailHeadList,
            heads =>
            {
                UserData.Instance.Mail = heads.Mails;
                NotificationCenter.DefaultCenter.Announce(MailTopics.Changed);
            }
        );

    public void Add(MailHeadList news)
    {
        // Held heads with an incoming id go first, so the new state wins without duplicates: held
        // 1, 2 and news 2, 3 give 1, 2, 3.
        Mails.RemoveAll(held => news.Mails.Exists(mail => mail.Id == held.Id));
        Mails.AddRange(news.Mails);
        NotificationCenter.DefaultCenter.Announce(MailTopics.Added);
    }

    /// <summary>A letter that holds now is unread, or has something enclosed.</summary>
    public bool IsRedDot()
    {
        long now = OnlineManager.ServerNowTimestamp;
        return Mails.Exists(mail =>
            mail.CreatedAt <= now
            && now <= mail.ExpiredAt
            && (mail.ReadState == MailState.MailStateNew || mail.EnclosureState == EnclosureState.EnclosureStateNew)
        );
    }
}
