/*
 * Tries founding, joining, running and leaving a fleet, and talking in it, with a mishap around
 * each. Most trials bring in a second player through Meet, which sets up the fleet on the server
 * before either client asks about it. OpenOwn makes the player the leader with the other as
 * member; Join and Leave give the lead to the other. Found does the work on the server for all of
 * these.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Social;
using Ostrel.Server.Fleets;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class FleetMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "Fleet.Create",
            static port =>
            {
                port.SetItem("gold", 1_000_000);
                MainScene.Instance!.OnBtnFleetCliked();
                port.Game.Press<CreateFleetPanelNew>("Create");
                // The name is typed beforehand, so that Ok is all that is left to send the
                // command.
                port.Game.Shown<CreateFleetPanel>().InputName.Text = "Petrel";
            },
            static port => port.Click("CreateFleetPanel/Ok")
        )
        {
            Except = [Mishap.TakenAway],
        },
        new Trial(
            "Fleet.Join",
            static port =>
            {
                // The player is left out, so he finds a fleet in the list that he does not belong
                // to.
                port.Meet(static (_, mate) => Found(mate));
                MainScene.Instance!.OnBtnFleetCliked();
            },
            static port => port.Click("CreateFleetItemNew/Join")
        )
        {
            Except = [Mishap.TakenAway],
        },
        new Trial(
            "Fleet.Leave",
            static port =>
            {
                // The other one leads here, so the player leaves as a plain member.
                port.Meet(static (player, mate) => Found(mate, player));
                MainScene.Instance!.OnBtnFleetCliked();
            },
            static port =>
            {
                port.Click("MyFleetPanel/Leave");
                port.Confirm("LeaveFleetTips");
            }
        ),
        new Trial(
            "Fleet.Kick",
            OpenOwn,
            static port =>
            {
                // The row is the other player's, found by his id; the command waits for the
                // question to be confirmed.
                port.ClickRow("MyFleetPanel", "Kick");
                port.Confirm("KickFleetMemberTips");
            }
        ),
        new Trial(
            "Fleet.Appoint",
            OpenOwn,
            static port =>
            {
                port.ClickRow("MyFleetPanel", "Appoint");
                port.Confirm("UpCaptainTips");
            }
        ),
        new Trial(
            "Fleet.Update",
            static port =>
            {
                OpenOwn(port);
                port.Click("MyFleetPanel/Manage");
                port.Game.Shown<FleetNoticePanel>().InputNotice.Text = "Back at eight";
            },
            static port => port.Click("FleetNoticePanel/Ok")
        ),
        new Trial(
            "Fleet.ChangeFleetInfo",
            static port =>
            {
                OpenOwn(port);
                // A new name costs a card, so he needs some before he asks for one.
                port.SetItem("fleet_renamed_card", 2);
                port.Click("MyFleetPanel/Rename");
                // Differs from the name that Found gives, so the change can be seen.
                port.Game.Shown<FleetRenamePanel>().InputName.Text = "Petrel";
            },
            static port =>
            {
                port.Click("FleetRenamePanel/Ok");
                port.Confirm("fleet_rename_confirm");
            }
        ),
        new Trial(
            "Fleet.SendMessage",
            static port =>
            {
                OpenOwn(port);
                // No friend is meant, so the chat opens without one. The channel's number is used
                // as the index of its tab, so the tabs have to keep the order of the enum.
                ChatScene.CreateChatPanel(ChatScene.NoFriend)!.Tabs.Current = (int)ChatManager.Chanel.Fleet;
            },
            static port => port.Say("Ahoy")
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    /// <summary>
    /// The one theory serves commands of the leader and of a member alike; who is who is settled in
    /// the trial's preparation.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void All_members_see_it_once_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>
    /// Kicking and appointing need a leader and somebody else's row to click, hence the two roles.
    /// </summary>
    private static void OpenOwn(PlayedPort port)
    {
        port.Meet(static (player, mate) => Found(player, mate));
        MainScene.Instance!.OnBtnFleetCliked();
    }

    /// <summary>
    /// With no member given the leader stays alone, as Join needs it. The fleet is an open one, and
    /// a member enters through the same office as founded it.
    /// </summary>
    private static void Found(Player leader, Player? member = null)
    {
        FleetOffice fleets = leader.World.Get<FleetOffice>();
        Fleet fleet = fleets.Found(leader, "Albatross", badge: 20304, notice: "", Fleet.Open);
        if (member is not null)
            fleets.Enter(member, fleet);
    }
}
