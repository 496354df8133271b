/*
 * Tries sending ships out, buying their early return and collecting the reward, with a mishap
 * around each. SendOut puts a voyage on the server without the client's doing, and Open then
 * raises the player's rank, clears the prompts and goes to the expedition page. SendOut has to
 * come first, so that the page is built with the voyage on it.
 */
using Ostrel.Client.Hub;
using Ostrel.Server.Expeditions;
using Ostrel.Server.Players;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class ExpeditionMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "Expedition.BeginExpedition",
            static port =>
            {
                Open(port);
                port.Click("ExpeditionItem1/Join");
                // Index pairs seat 0 with the Erie and seat 1 with the Albany; a seat is clicked
                // before its ship is chosen.
                foreach ((int seat, string ship) in new[] { "Erie", "Albany" }.Index())
                {
                    port.Click($"Seat{seat}/Empty");
                    port.Click($"Choice/{ship}");
                }
            },
            static port => port.Click("Prepare/Begin")
        ),
        new Trial(
            "Expedition.DirectFinishExpedition",
            static port =>
            {
                port.SetItem("diamond", 1000);
                // An hour is long enough for the voyage to be still under way, so the page offers
                // Finish.
                SendOut(port, TimeSpan.FromHours(1));
                Open(port);
                port.Click("ExpeditionItem0/Finish");
            },
            static port => port.Click("FinishExpeditionPanel(Clone)/Confirm")
        ),
        new Trial(
            "Expedition.ReceiveExpeditionyReward",
            static port =>
            {
                // A voyage of no length ends the moment it begins, so the page offers Collect.
                SendOut(port, TimeSpan.Zero);
                Open(port);
            },
            static port => port.Click("ExpeditionItem0/Collect")
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>
    /// The end is the server's time in milliseconds plus the length, so one hour adds 3,600,000.
    /// </summary>
    private static void SendOut(PlayedPort port, TimeSpan length)
    {
        long ship = PlayedPort.Own("Albany")!.Id;
        port.Game.OnServer(player =>
            player
                .Get<Voyages>()
                .Running.Add(new Voyage(1, [ship], 0, 0, false) { EndTime = player.World.Clock.UnixNow + (long)length.TotalMilliseconds })
        );
        // The ship has to name the same expedition as the voyage, 1, or the two records would
        // disagree.
        port.Change("Albany", static away => away.ExpeditionId = 1);
    }

    private static void Open(PlayedPort port)
    {
        port.SetItem("experience", port.Game.World.Get<Ranks>().ExperienceOf(10));
        // The jump to rank 10 brings up this panel; it is awaited, so that ClosePrompts does not
        // come too early and leave it over the menu.
        port.Game.Shown<UpgradeAwardsPanel>();
        port.Game.ClosePrompts();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ExpeditionPanel);
        port.Game.PlayUntil(() => port.Shows("ExpeditionItem1/Join"));
        port.Game.AwaitServer();
        port.Game.Play(1);
    }
}
