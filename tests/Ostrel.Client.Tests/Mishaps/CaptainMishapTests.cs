/*
 * Plays what a captain says or settles outside of battle, such as feedback, a new name, a tutorial
 * step, the answer to a partner or a chat message, with a mishap befalling the command. Each Trial
 * names its command, prepares the screen in its first step and sends in its second. Cases turns
 * the table into pairs of command and mishap, and the theory plays one pair at a time. The
 * partner's page is put on the screen by OpenPartnerPage, which two trials share.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class CaptainMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "System.Feedback",
            static port =>
            {
                ProblemFeedbackPanel.Open(ProblemFeedbackPanel.ProblemType.OtherProblem, info: "");
                port.Game.Shown<ProblemFeedbackPanel>().Text.Text = "The lighthouse is dark at night.";
            },
            static port =>
            {
                port.Click("ProblemFeedbackPanel(Clone)/Send");
                port.Confirm("FeedbackTips4");
            }
        ),
        new Trial(
            "Player.ChangeNameNation",
            static port =>
            {
                // Two cards for one rename leave room for a second payment, which a lack of cards
                // would otherwise hide.
                port.SetItem("renamed_card", 2);
                ArchivesSceneControl.Open(0);
                port.Game.Shown<ArchivesSceneControl>().Summary.ChangePlayerName();
                port.Game.Shown<RenamePanel>().NameChangePut.Text = "Nautilus";
            },
            static port =>
            {
                // Ok only brings up a question, and the answer to it completes the act.
                port.Click("RenamePanel(Clone)/Ok");
                port.Confirm("ComfirmChangePlayerName");
            }
        ),
        new Trial(
            "System.DoNewbieStep",
            static port =>
            {
                // Sets all bits but one, so that only the step FirstReward is still to be done.
                // With four bits and the third one open, 1111 & ~0100 gives 1011.
                port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["FirstReward"].order));
                // The guide needs a moment to find the open step, and the button of the tracker
                // belongs to that step.
                port.Game.PlayUntil(static () => GameGuideManager.Instance?.CurrentStep is not null);
            },
            static port => port.Click("TaskTracker/TaskItem0/Act")
        )
        {
            // The next click would lead on.
            Except = [Mishap.Refused],
        },
        new Trial(
            "Player.LinkageActivity",
            OpenPartnerPage,
            static port =>
            {
                // Declining asks once more before it counts, while the Yes of the next trial is a
                // single click.
                port.Click("LinkageTemplate(Clone)/No");
                port.Confirm("partner_decline_sure");
            }
        ),
        new Trial("Player.BindCorvexline", OpenPartnerPage, static port => port.Click("LinkageTemplate(Clone)/Yes")),
        new Trial("Player.UpdatePushToken", static _ => { }, static _ => OnlineManager.UpdatePushToken("device")),
        new Trial(
            "Friend.SendMessage as a quick reply",
            static port =>
            {
                // The meeting comes first, so that there is a befriended mate whose id the panel
                // can be given.
                port.Meet(Company.Befriend);
                QuickPanel panel = UiRoot.Open<QuickPanel>("QuickPanel")!;
                panel.TeamMateId = port.MateId();
            },
            static port =>
            {
                // The panel has to be unfolded before its message button can be clicked.
                port.Game.Find<QuickPanel>()!.ShowOrHidePanel(true);
                port.Click("QuickPanel(Clone)/Message");
            }
        ),
        new Trial(
            "World.SendMessage",
            static port => port.Game.Enter(),
            static port =>
            {
                ChatScene chat = ChatScene.CreateChatPanel(ChatScene.NoFriend)!;
                // The button may still be at rest, so the text is entered and sent only once it
                // can be pressed.
                port.Game.PlayUntil(() => chat.SendButton.CanPress);
                chat.Input.Text = "Ahoy";
                port.Click("ChatScene(Clone)/Send");
            }
        )
    );

    /// <summary>No event of the tables has it now.</summary>
    private static void OpenPartnerPage(PlayedPort port)
    {
        // A made-up activity with one blank level stands in for an event. The page is spawned from
        // its template under the hub, which gives it the name LinkageTemplate(Clone) that the
        // trials click.
        var partner = new Activity { Levels = { new ActivityLevel() } };
        port.Game.Engine.Assets.Template("events/LinkageTemplate")!.Spawn(port.Hub).Need<PartnerPage>().Show([partner]);
    }

    /// <summary>
    /// The command in each pair is the name given to its Trial, by which Play finds it again, so
    /// the names in the table must differ.
    /// </summary>
    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void What_the_player_says_arrives_once(string command, Mishap mishap) => s_table.Play(command, mishap);
}
