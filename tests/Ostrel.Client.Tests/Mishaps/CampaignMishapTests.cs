/*
 * Puts four campaign commands through a MishapTable, which pairs each Trial with kinds of mishap.
 * In a Trial the first step brings the port to the point just before the command, and the second
 * is the act that sends it. Cases hands the pairs to the theory, which gives them back to Play.
 * Except leaves out the mishaps after which the act could not be followed to its usual end.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Modes;
using Ostrel.Client.Social;
using Ostrel.Server.Campaigns;
using Ostrel.Server.Players;
using Ostrel.Server.Social;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class CampaignMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial("Campaign.BeginCampaignBattle", OpenChart, static port => port.Click("Fleet/Battle"))
        {
            // Who logs in anew has left the battle.
            Except = [Mishap.BackTooLate],
        },
        new Trial(
            "Campaign.CommitCampaignBattle",
            static port =>
            {
                OpenChart(port);
                port.Click("Fleet/Battle");
                // The mission, the player's ship and the end of the loading scene are all awaited,
                // because the act ends the battle through Mission.Current.
                port.Game.PlayUntil(() => Mission.Current is not null && GameShip.playerShip is not null && !MidScene.loadedMidScene);
                port.Game.Clock.Skip(TimeSpan.FromMinutes(1));
            },
            static port =>
            {
                Mission.Current!.GameOver(success: true);
                // The story is told to its end.
                port.Game.Engine.Play(seconds: 20);
            }
        )
        {
            // Then the way leads out of the battle.
            Except = [Mishap.Refused],
        },
        new Trial(
            "Campaign.GetPassCampaignReward",
            static port =>
            {
                Promote(port);
                port.Game.OnServer(static player => Pass(player.Get<PlayerCampaignBattles>()));
                // The server's records were changed directly, so the client's copy gets the same
                // four battles by hand.
                Pass(UserData.Instance.CampaignBattles!);
            },
            static _ => BattleEntry.OnSinglePlayerClicked()
        ),
        new Trial(
            "Campaign.RemoveFriendShipCooldown",
            static port =>
            {
                port.SetItem("diamond", 1000);
                long friend = TestPurse.OpenAccount(port.Game.World, "a friend with a ship");
                port.Game.OnServer(player =>
                {
                    // The friendship is entered on both sides before the ship is borrowed. That
                    // loan starts the rest which the act then pays to end.
                    player.Get<Friendship>().Friends.Add(friend);
                    player.Transaction[friend].Get<Friendship>().Friends.Add(player.Id);
                    player.World.Get<FriendShipLoans>().Borrow(player, friend);
                });
                // The chart is opened after the loan, so that it shows the friend's ship as
                // resting.
                OpenChart(port);
                port.Click("Slots/Friend/Empty");
            },
            static port =>
            {
                // Only one friend was added, so the first card is that friend's ship. The click
                // brings the question that Confirm answers.
                port.Game.Shown<PveSelectMapScene>().Bottom.List.Cards.Children[0].Need<Button>().Click();
                port.Confirm("chart_end_rest");
            }
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>To the rank that opens the campaigns.</summary>
    private static void Promote(PlayedPort port)
    {
        // Rank and experience are set together so that they agree: the experience is the one that
        // belongs to rank 10.
        port.SetItem("rank", 10);
        port.SetItem("experience", port.Game.World.Get<Ranks>().ExperienceOf(10));
    }

    private static void OpenChart(PlayedPort port)
    {
        // The rank has to come first, since the campaigns are closed below it.
        Promote(port);
        BattleEntry.OnSinglePlayerClicked();
        port.Game.Shown<SelectMapPanel>();
        port.Click("IslandPatrol/Enter");
    }

    /// <summary>
    /// Serves the records of the server and of the client alike, and marks battles 1 to 4 as
    /// passed. It appends, so a second call on the same records would leave each battle there
    /// twice.
    /// </summary>
    private static void Pass(PlayerCampaignBattles records) =>
        records.Battles.AddRange(
            Enumerable
                .Range(1, 4)
                .Select(static id => new PlayerCampaignBattle { CampaignBattleId = id, Result = PlayerCampaignBattleResult.pass })
        );
}
