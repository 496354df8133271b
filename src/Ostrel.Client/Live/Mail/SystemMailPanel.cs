/*
 * Shows the valid letters as rows and the chosen one with its text and enclosure. Opening it draws
 * the heads already held and asks for fresh ones; the topics of MailManager then drive the
 * redraws. Choosing a row asks for the body, and the BodyReady topic brings ShowLetter, so a held
 * body and a fetched one take the same path. The buttons only send requests: the panel changes
 * when the manager announces the result.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>The player's letters in a list, and the chosen one beside it with what it holds.</summary>
public sealed class SystemMailPanel : PopupPanelView
{
    public ScrollView List = null!;
    public Node Rows = null!;
    public Template MailItem = null!;

    /// <summary>Stands in for list and letter while there are none.</summary>
    public Node Empty = null!;
    public Node Body = null!;

    /// <summary>The chosen letter, as soon as its text is there.</summary>
    public Node Letter = null!;
    public Label Title = null!,
        Sender = null!,
        Content = null!;
    public ScrollView Text = null!;
    public Node Enclosure = null!;
    public RewardShelf Rewards = null!;
    public Node Taken = null!;
    public Button Take = null!;

    private List<MailItem> _items = [];
    /// <summary>
    /// Id of the chosen letter. It outlives a refill, and Fill falls back to the last row when no
    /// row has it.
    /// </summary>
    private string? _chosen;

    private static MailManager Mail => MailManager.Instance;

    public static SystemMailPanel? Show() => UiRoot.Open<SystemMailPanel>("SystemMailPanel");

    protected override void OnCreated()
    {
        this.Observe(MailTopics.Changed, Fill);
        this.Observe(MailTopics.Added, Fill);
        this.Observe(MailTopics.Deleted, Fill);
        this.Observe(MailTopics.BodyReady, args => ShowLetter((MailHead)args[0]!));
        this.Observe(MailTopics.StateChanged, RefreshStates);
        this.Observe(ShowItemsFormBoxControl.CloseMail, Node.Destroy);
    }

    protected override void OnStarted()
    {
        Fill();
        Mail.InitMailHeadList();
    }

    /// <summary>The newest letter opens, unless the player has chosen another.</summary>
    private void Fill()
    {
        List<MailHead> mails = [.. Mail.ValidMails];
        (Body.Active, Empty.Active) = (mails.Count > 0, mails.Count == 0);
        List<Node> rows = Rows.FillRows(MailItem, mails, (row, mail) => row.Need<MailItem>().SetData(mail, Choose));
        _items = [.. rows.Select(row => row.Need<MailItem>())];
        if (_items.Count == 0)
            return;
        // MailManager sorts by creation time, oldest first, so the last row is the newest letter.
        MailItem shown = _items.Find(item => item.curMailHead.Id == _chosen) ?? _items[^1];
        // Silent, because Choose follows directly and would otherwise run through SwitchedOn as
        // well.
        shown.Toggle.SetSilently(true);
        Choose(shown.curMailHead);
        Rows.Need<Table>().Arrange();
        List.Show(shown.Node);
    }

    private void Choose(MailHead mail)
    {
        // A refill for the same letter leaves its text in view; another letter hides it until its
        // own body is ready.
        if (_chosen != mail.Id)
            Letter.Active = false;
        _chosen = mail.Id;
        Mail.GetMailBody(mail);
    }

    private void ShowLetter(MailHead mail)
    {
        // The answer may come after the player has gone on to another.
        if (mail.Id != _chosen || !UserData.Instance.DicMailBody.TryGetValue(_chosen!, out GetMailBodyResponse? body))
            return;
        Letter.Active = true;
        Title.Key = mail.Title ?? "";
        Sender.Text = $"{Localized.Text(mail.SenderName ?? "")}   {Dates.Day(mail.CreatedAt)}";
        Content.Key = body.Content ?? "";
        Text.Reset();
        List<PlayerItem> items = [.. (body.Enclosure?.Items ?? []).OrderBy(item => item.Id)];
        Enclosure.Active = items.Count > 0;
        Rewards.Show(mail.EnclosureState == EnclosureState.EnclosureStateNew ? Replacement.MarkReplaced(items) : items);
        RefreshStates();
    }

    private void RefreshStates()
    {
        // Heads are looked up by id, as a fetch may have replaced the objects that the rows hold;
        // a row whose letter is gone stays as it is.
        foreach (MailItem item in _items)
            if (Mail.GetMailHead(item.curMailHead.Id) is { } mail)
                item.RefreshIcon(mail);
        // Null when the chosen letter is gone, which hides both the button and the taken mark.
        EnclosureState? state = Mail.GetMailHead(_chosen)?.EnclosureState;
        Take.Node.Active = state == EnclosureState.EnclosureStateNew;
        Taken.Active = state == EnclosureState.EnclosureStateTaken;
    }

    private void OnTake() => Mail.GetMailEnclosures([_chosen!]);

    private void OnTakeAll() => Mail.MailEnclosures();

    private void OnDeleteRead() => Mail.EmptyMail();

    private void OnDelete()
    {
        // Items still to be collected block the deletion. Otherwise the Deleted topic refills the
        // list once the server has agreed.
        if (Mail.GetMailHead(_chosen)?.EnclosureState == EnclosureState.EnclosureStateNew)
            GameUtil.Infor("EnclosureStateNewTips");
        else
            Mail.DeleteMails([_chosen!]);
    }
}
