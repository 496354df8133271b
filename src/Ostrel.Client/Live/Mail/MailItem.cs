using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>A letter in the list of the mail panel.</summary>
public sealed class MailItem : Component
{
    public Label Title = null!,
        Sender = null!,
        Date = null!,
        ValidUntil = null!;
    public Sprite Icon = null!;

    /// <summary>Something is enclosed that the player has not collected.</summary>
    public Node Gift = null!;

    /// <summary>The letter is new, or holds something.</summary>
    public Node Dot = null!;

    public Toggle Toggle => Node.Need<Toggle>();

    public MailHead curMailHead { get; private set; } = null!;

    /// <param name="chosen">Runs each time the player chooses the letter.</param>
    public void SetData(MailHead mail, Action<MailHead> chosen)
    {
        curMailHead = mail;
        Toggle.SwitchedOn.Add(() => chosen(curMailHead));
        (Title.Key, Sender.Key) = (mail.Title ?? "", mail.SenderName ?? "");
        Date.Text = Dates.Day(mail.CreatedAt);
        ValidUntil.Text = Localized.Text("MailValidTime", GameUtil.CountDownTimeFormatString(mail.ExpiredAt, durationShip: true));
        RefreshIcon(mail);
    }

    public void RefreshIcon(MailHead mail)
    {
        curMailHead = mail;
        bool isNew = mail is { ReadState: MailState.MailStateNew, EnclosureState: not EnclosureState.EnclosureStateTaken };
        Icon.Name = isNew ? "icon-mail" : "icon-mailOpen";
        Gift.Active = mail.EnclosureState == EnclosureState.EnclosureStateNew;
        Dot.Active = isNew || Gift.Active;
    }
}
