using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>The player's letters: their heads, and the bodies of those that he has opened.</summary>
public sealed class MailManager
{
    /// <summary>The kind of letter that brings items for which the player had no room.</summary>
    private const long PlayerItemCarryMax = 6;

    /// <summary>
    /// The client only estimates the server's clock, so a letter that has just been written can seem to come from the future.
    /// </summary>
    private const long ClockTolerance = 10_000;

    public static MailManager Instance => Scope.Login.Get<MailManager>();

    /// <summary>The oldest first; those that have expired in the meantime are still among them.</summary>
    public List<MailHead> Mails
    {
        get => Player.Mail ??= [];
        private set => Player.Mail = [.. value.OrderBy(mail => mail.CreatedAt)];
    }

    public IEnumerable<MailHead> ValidMails => Mails.Where(mail => IsValidMail(mail.CreatedAt, mail.ExpiredAt));

    private static UserData Player => UserData.Instance;

    private List<string> Full => IdsWhere(mail => mail.EnclosureState == EnclosureState.EnclosureStateNew);

    public static bool IsValidMail(long createdAt, long expiredAt)
    {
        long now = OnlineManager.ServerNowTimestamp;
        return createdAt <= now + ClockTolerance && now <= expiredAt;
    }

    public MailHead? GetMailHead(string? id) => Mails.Find(mail => mail.Id == id);

    /// <summary>A letter that holds now is unread, or has something enclosed.</summary>
    public bool IsRedDot() =>
        ValidMails.Any(mail => mail.ReadState == MailState.MailStateNew || mail.EnclosureState == EnclosureState.EnclosureStateNew);

    /// <summary>Fetches the heads of all letters.</summary>
    public void InitMailHeadList() =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Mail.GetMailHeadList,
            heads =>
            {
                Mails = heads.Mails;
                Announce(MailTopics.Changed);
            },
            OnlineManager.LogFailure
        );

    /// <summary>New letters have arrived.</summary>
    public void RefreshMailInfo(MailHeadList news)
    {
        foreach (MailHead mail in news.Mails.Where(mail => GetMailHead(mail.Id) is null))
        {
            Mails = [.. Mails, mail];
            Announce(MailTopics.Added, mail);
        }
        if (news.Mails.Exists(mail => mail.SystemMailId == PlayerItemCarryMax))
            GameUtil.Alarm("多余的道具已经通过邮件发送，请及时清理后查收", noCloseBg: true);
    }

    /// <summary>Posts <see cref="MailTopics.BodyReady"/> as soon as the letter's text is there.</summary>
    public void GetMailBody(MailHead mail)
    {
        string id = mail.Id ?? "";
        if (Player.DicMailBody.ContainsKey(id))
        {
            Announce(MailTopics.BodyReady, mail);
            return;
        }
        Commands.Mail.GetMailBody.Ask(
            new ProtoString { Text = id },
            body =>
            {
                Player.DicMailBody[id] = body;
                if (GetMailHead(id) is not { } head)
                    return;
                head.ReadState = MailState.MailStateRead;
                Announce(MailTopics.BodyReady, head);
                Announce(MailTopics.StateChanged, new List<string> { id });
            }
        );
    }

    /// <summary>Collects what all letters hold.</summary>
    public void MailEnclosures()
    {
        if (Full.Count == 0)
            GameUtil.Infor("EnclosureStateEmptyTips");
        else
            GetMailEnclosures(null);
    }

    /// <summary>Collects what letters hold.</summary>
    /// <param name="ids">Null for all of them.</param>
    public void GetMailEnclosures(List<string>? ids)
    {
        var request = new MailIds();
        request.Ids.AddRange(ids ?? []);
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Mail.GetMailEnclosures,
            request,
            reply =>
            {
                if (reply.Error == CommonErrorCode.MAIL_ITEM_COUNT_MAX || reply.ItemMaxMails is { Ids.Count: > 0 })
                    GameUtil.Alarm("仓库已满，无法领取，请清理仓库后重试", noCloseBg: true);
                else if (reply.Error != CommonErrorCode.ErrorNone)
                    Requests.ShowRefusal($"{reply.Error}");
                // Only what the server says it has paid out counts as collected: a letter marked too early could be deleted unopened.
                MailEnclosuresState(reply.OpenMails?.Ids ?? (reply.Error == CommonErrorCode.ErrorNone ? ids ?? Full : []));
                GameUtil.ShowItemsPanel(reply.EnclosureItems, "系统奖励");
            },
            OnlineManager.LogFailure
        );
    }

    /// <summary>Deletes what was read and holds nothing that is still to be collected.</summary>
    public void EmptyMail()
    {
        List<string> done = IdsWhere(mail =>
            mail is { ReadState: MailState.MailStateRead, EnclosureState: not EnclosureState.EnclosureStateNew }
        );
        if (done.Count == 0)
            GameUtil.Infor("EmptyMailTips");
        else
            DeleteMails(done);
    }

    public void DeleteMails(List<string> ids)
    {
        var request = new MailIds();
        request.Ids.AddRange(ids);
        Commands.Mail.DeleteMails.Ask(
            request,
            _ =>
            {
                Mails.RemoveAll(mail => ids.Contains(mail.Id!));
                ids.ForEach(id => Player.DicMailBody.Remove(id));
                GameUtil.Infor("DeleteMail");
                Announce(MailTopics.Deleted, ids);
            }
        );
    }

    private static void Announce([Topic] string topic, params object?[] args)
    {
        NotificationCenter.DefaultCenter.Announce(topic, args);
        TipsManager.Instance.RefreshMailTips();
    }

    private List<string> IdsWhere(Func<MailHead, bool> holds) => [.. ValidMails.Where(holds).Select(mail => mail.Id!)];

    private void MailEnclosuresState(List<string> ids)
    {
        foreach (MailHead mail in Mails.Where(mail => ids.Contains(mail.Id!)))
            (mail.ReadState, mail.EnclosureState) = (MailState.MailStateRead, EnclosureState.EnclosureStateTaken);
        Announce(MailTopics.StateChanged, ids);
    }
}
