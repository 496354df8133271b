namespace Ostrel.Client.Live;

/// <summary>Changes of the mailbox.</summary>
public static class MailTopics
{
    /// <summary>The list was fetched anew.</summary>
    public const string Changed = "OnChangeMail";

    /// <summary>A letter arrived; it is the argument.</summary>
    public const string Added = "OnChangeAddMail";

    /// <summary>Letters are gone; the argument has their ids.</summary>
    public const string Deleted = "OnChangeDeleteMail";

    /// <summary>A letter can be read; its head is the argument.</summary>
    public const string BodyReady = "OnChangeMailBody";

    /// <summary>Letters were read or their items collected; the argument has their ids.</summary>
    public const string StateChanged = "OnChangeMailState";
}
