namespace Ostrel.Client.Live;

/// <summary>Changes of the mailbox.</summary>
public static class MailTopics
{
    public const string Changed = "OnChangeMail";
    public const string Added = "OnChangeAddMail";
}
