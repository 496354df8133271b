/*
 * Tests the mailbox of a player who starts with one letter that holds a gift. Further letters are
 * sent on the server through Post, arrive in MailManager.Mails and are read off SystemMailPanel,
 * which Open brings up with a letter in view. xUnit makes a new instance of the class for each
 * test and disposes it afterwards, so each test has a PlayedPort of its own.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;

namespace Ostrel.Client.Tests.Live;

public sealed class MailTests : IDisposable
{
    private const string Button = "SocialButtons/Mail";

    private readonly PlayedPort _port = new();

    private static List<MailHead> Mails => MailManager.Instance.Mails;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_letter_is_kept_until_its_items_are_collected_and_its_dot_goes_out_then()
    {
        _port.Game.PlayUntil(() => _port.HasDot(Button));
        SystemMailPanel panel = Open();

        // Before Take, both Delete and Read end in a notice and the letter stays, since its gift
        // can still be collected afterwards. The same Delete removes it once the gift is taken.
        Press("Delete");
        _port.Game.AwaitNotice("EnclosureStateNewTips");
        Press("Read");
        _port.Game.AwaitNotice("EmptyMailTips");
        Press("Take");
        _port.Game.Press<ShowItemsFormBoxControl>("Ok");
        _port.Game.PlayUntil(() => !_port.HasDot(Button) && !panel.Take.Node.Active && panel.Taken.Active);
        Press("Delete");
        _port.Game.PlayUntil(() => Mails.Count == 0 && panel.Empty.Active);
    }

    [Fact]
    public void A_letter_that_comes_while_another_is_read_joins_the_list_and_expired_ones_leave_it()
    {
        SystemMailPanel panel = Open();
        // The estimate of the server's clock is behind by half a slow reply.
        OnlineManager.ShareManager().TimestampDiffWithServer -= 500;
        _port.Game.OnServer(player => player.World.Post.Send(player, "mail_welcome", "mail_welcome_text", []));
        _port.Game.PlayUntil(() => panel.Rows.Children.Count == 2);
        Assert.Equal(Localized.Text("mail_welcome"), panel.Title.Text);
        // Both letters have the same title, so it is this button that tells them apart: the new
        // letter was sent without items, and an active Take means that the first is still open.
        Assert.True(panel.Take.Node.Active);

        // After 31 days the letter without items has expired. The list is fetched anew and goes
        // from two rows to one.
        _port.Game.Clock.Skip(TimeSpan.FromDays(31));
        MailManager.Instance.InitMailHeadList();
        // The first one holds a gift, and stays.
        _port.Game.PlayUntil(() => panel.Rows.Children.Count(row => row.Need<MailItem>().curMailHead.Title == "mail_welcome") == 1);
    }

    [Fact]
    public void A_full_mailbox_opens_at_the_newest_letter()
    {
        _port.Game.OnServer(player =>
        {
            for (int i = 0; i < 20; i++)
                player.World.Post.Send(player, "mail_welcome", "mail_welcome_text", []);
        });
        // The 20 letters sent here and the one from the start make 21.
        _port.Game.PlayUntil(() => Mails.Count == 21);
        SystemMailPanel panel = Open();
        _port.Game.PlayUntil(() => panel.List.Progress > 0.95f, "the end of the list");
        // The newest letter is the last row, so it must be both scrolled to and selected.
        Assert.True(panel.Rows.Children[^1].Need<Toggle>().IsOn);
    }

    [Fact]
    public void A_rented_ship_out_of_a_letter_leads_to_her_refit_and_the_mail_closes()
    {
        Open();
        // No letter is sent: the ship is given for seven days, and the panel of items is filled by
        // hand with the same term in milliseconds.
        _port.Give("Chungking", TimeSpan.FromDays(7));
        long ship = ItemId.Get("Chungking");
        GameUtil.ShowItemsPanel(
            [
                new PlayerItem
                {
                    Id = ship,
                    Value = 1,
                    Duration = 7 * Constants.DayMilliSeconds,
                },
            ],
            ""
        );
        _port.Game.Press<ShowItemsFormBoxControl>("Refit");
        // Both must hold at once, as a mail panel left open would lie over the refit.
        _port.Game.PlayUntil(() =>
            MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Refit && _port.Game.Find<SystemMailPanel>() is null
        );
    }

    /// <summary>
    /// Returns only when a letter is in view, so that a test can press its buttons straight away.
    /// </summary>
    private SystemMailPanel Open()
    {
        _port.Click(Button);
        SystemMailPanel panel = _port.Game.Shown<SystemMailPanel>();
        _port.Game.PlayUntil(() => panel.Letter.Active);
        return panel;
    }

    private void Press(string button) => _port.Game.Press<SystemMailPanel>(button);
}
