/*
 * Lists the commands about teams as trials, and has them played with the mishaps that the table
 * gives. A trial first brings the player to the right screen, by way of Open, BeInvited or Join,
 * and then clicks until the command is sent. Case adds what a mishap means for a team. After a
 * refusal the clicks run again on whatever screen is there by then, so they may not rely on
 * anything that the first try has used up, unless Refused is excepted.
 */
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class TeamMishapTests
{
    private static readonly MishapTable s_table = new(
        Case(
            "Team.Create",
            static port =>
            {
                port.Meet(Company.Befriend);
                MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect);
            },
            static port => port.Click("ladder/Team")
        ),
        Case("Team.Invite", Open, static port => port.ClickRow("TeamPanel", "Invite")),
        Case("Team.Accept", BeInvited, static port => port.Click("TeamMessage/Accept")),
        Case("Team.Refuse", BeInvited, static port => port.Click("TeamMessage/Reject"), Mishap.Refused),
        Case("Team.MemberSetStaus", Join, static port => port.Click("TeamPanel/Ready")),
        Case(
            "Team.ChangeShip",
            Join,
            static port =>
            {
                // Opens the choice in which the ship is clicked next. Both clicks belong to the
                // act, as a second try starts again from the panel.
                port.Click("TeamPanel/Change");
                port.Click("Choice/Albany");
            }
        ),
        Case(
            "Team.Leave",
            Join,
            static port =>
            {
                // Called straight, without a null check: this throws unless a screen has set a
                // handler.
                GameTopBar.On_LeftButtonClicked!();
                port.Confirm("Team_SomeoneLeave");
            },
            Mishap.Refused
        ),
        Case(
            "Team.Queue",
            static port =>
            {
                Open(port);
                // Somebody else in port might come, so they wait, as long as the clock stands still.
                port.Meet();
                port.ClickRow("TeamPanel", "Invite");
                port.AsMate(static mate => mate.Press<TeamMessage>("Accept"));
                // The clock is stopped only after this, so that the mate's way into the team still
                // runs on a moving one.
                port.Game.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true });
                port.Game.Clock.Stop();
            },
            static port => port.Click("TeamPanel/Start")
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void Both_know_who_is_in_the_team_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>Whoever loses his link leaves his team, and nothing but his team takes a player elsewhere.</summary>
    private static Trial Case(string command, Action<PlayedPort> open, Action<PlayedPort> act, params Mishap[] except) =>
        new(command, open, act)
        {
            UndoneBy = [Mishap.AnswerLost, Mishap.NeverArrived, Mishap.BackTooLate, Mishap.Closed, Mishap.Restarted],
            Except = [Mishap.TakenAway, .. except],
        };

    /// <summary>
    /// Waits for the answers too, because the trial of Team.Queue clicks on in the panel right
    /// after this, before the trial itself lets everything settle.
    /// </summary>
    private static void Open(PlayedPort port)
    {
        port.Meet(Company.Befriend);
        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        port.Game.Shown<TeamPanel>();
        port.Game.AwaitServer();
    }

    private static void BeInvited(PlayedPort port)
    {
        port.Meet(Company.Befriend);
        long id = port.Game.PlayerId;
        port.AsMate(mate =>
        {
            // TeamManager is reached through statics, so this has to run within AsMate to open the
            // mate's panel and not the player's. His list must show the player's id before he can
            // invite him.
            TeamManager.JumpTeamBattle(BattleModes.Ladder);
            mate.PlayUntil(() => mate.Find<TeamPanel>()?.Node.Descendant($"{id}") is not null);
            mate.Press<TeamFriendItem>("Invite");
        });
        port.Game.Shown<TeamMessage>();
    }

    /// <summary>
    /// Leaves the player as the guest in his mate's team, whereas after Open he is the one who
    /// invites.
    /// </summary>
    private static void Join(PlayedPort port)
    {
        BeInvited(port);
        port.Click("TeamMessage/Accept");
        port.Game.Shown<TeamPanel>();
    }
}
