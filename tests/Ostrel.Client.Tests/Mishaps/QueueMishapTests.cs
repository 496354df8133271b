using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;
using Ostrel.Server.Fleets;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class QueueMishapTests
{
    private const int LowestRank = 14;

    private static readonly MishapTable s_table = new(
        new Trial("Game.Queue", MeetOpponent, static port => port.Click("StartButton/Start")),
        new Trial("Player.EnterScene", MeetOpponent, static port => port.Click("StartButton/Start")) { Except = [Mishap.Refused] },
        new Trial(
            "Game.Dequeue",
            static port =>
            {
                MeetOpponent(port);
                port.Click("StartButton/Start");
                port.Game.PlayUntil(() => port.Game.Engine.Singles.Get<BattleLoadingScene>() is not null);
            },
            static port => port.Game.Engine.Singles.Get<BattleLoadingScene>()!.OnReturnButtonClicked()
        )
        {
            Except = [Mishap.Refused],
        },
        new Trial("Game.AckGo", static _ => { }, static port => port.Click("StartButton/Start"))
        {
            // His client sends it by itself, and a restart ends the battle.
            Except = [Mishap.Refused, Mishap.Twice, Mishap.Restarted],
            // The battle goes on loading meanwhile.
            UndoneBy = [Mishap.AnswerLost, Mishap.NeverArrived],
        },
        new Trial("GameRoom.Create", OpenRooms, static port => port.Click("FleetMatchPanel/Create")) { Except = [Mishap.Refused] },
        new Trial(
            "GameRoom.Join",
            static port =>
            {
                OpenRooms(port);
                string number = "";
                port.AsMate(mate =>
                {
                    mate.Press<FleetMatchModeItem>("Create");
                    mate.PlayUntil(() => mate.Find<FleetMatchPanel>() is { IsInRoom: true });
                    number = mate.Find<FleetMatchPanel>()!.MemberRoomId.Text;
                });
                port.Game.Shown<FleetMatchModeItem>().InputRoomId.Text = number;
            },
            static port => port.Click("FleetMatchPanel/Join")
        )
        {
            Except = [Mishap.Refused],
            // Whoever no longer looks at his room has left it, and a restart closes all rooms.
            UndoneBy = [Mishap.BackTooLate, Mishap.Closed, Mishap.Restarted, Mishap.TakenAway],
        }
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_gets_into_battle_or_back_to_port(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>He is in port and might come, so whoever queues waits for him: as long as the clock stands still.</summary>
    private static void MeetOpponent(PlayedPort port)
    {
        port.Meet();
        port.Game.Clock.Stop();
    }

    private static void OpenRooms(PlayedPort port)
    {
        port.Meet(
            static (player, mate) =>
            {
                FleetOffice fleets = player.World.Get<FleetOffice>();
                Fleet fleet = fleets.Found(player, "Albatross", badge: 20304, notice: "", Fleet.Open);
                fleets.Enter(mate, fleet);
                foreach (Player any in new[] { player, mate })
                {
                    any.Items.Set("rank", LowestRank, ItemChangedReason.ReasonBuyGood);
                    any.Items.Set("fleet_room_card", 2, ItemChangedReason.ReasonBuyGood);
                }
            }
        );
        port.AsMate(static _ => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.FleetMatchPanel));
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.FleetMatchPanel);
        // The server takes whoever has not asked for his room for a while out of it.
        port.Game.Clock.Stop();
    }
}
