using Keel;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class MailMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial("Mail.GetMailBody", OpenMail, static port => port.Find("SystemMailPanel/Row").Need<Toggle>().IsOn = true),
        new Trial(
            "Mail.GetMailEnclosures",
            static port => port.Click("SocialButtons/Mail"),
            static port => port.Click("SystemMailPanel(Clone)/Take")
        ),
        new Trial("Mail.GetMailEnclosures of all", OpenMail, static port => port.Click("SystemMailPanel(Clone)/All")),
        new Trial("Mail.DeleteMails", OpenMail, static port => port.Click("SystemMailPanel(Clone)/Delete")),
        new Trial("Mail.DeleteMails that are read", OpenMail, static port => port.Click("SystemMailPanel(Clone)/Read"))
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void A_letter_is_read_and_its_gifts_come_once(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>A letter with gifts, and a newer one without, which opens.</summary>
    private static void OpenMail(PlayedPort port)
    {
        port.Game.OnServer(static player => player.World.Post.Send(player, "mail_welcome", "mail_welcome_text", []));
        port.Game.AwaitServer();
        port.Click("SocialButtons/Mail");
    }
}
