using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;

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
                port.SetItem("renamed_card", 2);
                ArchivesSceneControl.Open(0);
                port.Game.Shown<ArchivesSceneControl>().Summary.ChangePlayerName();
                port.Game.Shown<RenamePanel>().NameChangePut.Text = "Nautilus";
            },
            static port =>
            {
                port.Click("RenamePanel(Clone)/Ok");
                port.Confirm("ComfirmChangePlayerName");
            }
        ),
        new Trial(
            "World.SendMessage",
            static port => port.Game.Enter(),
            static port =>
            {
                ChatScene chat = ChatScene.CreateChatPanel(ChatScene.NoFriend)!;
                port.Game.PlayUntil(() => chat.SendButton.CanPress);
                chat.Input.Text = "Ahoy";
                port.Click("ChatScene(Clone)/Send");
            }
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void What_the_player_says_arrives_once(string command, Mishap mishap) => s_table.Play(command, mishap);
}
