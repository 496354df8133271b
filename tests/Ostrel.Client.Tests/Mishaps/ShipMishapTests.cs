using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class ShipMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial("Player.Research component", static port => OpenRefit(port, "Erie", "Parts/Erie_body_2"), static port => Confirm(port))
        {
            Except = [Mishap.BackTooLate, Mishap.Closed, Mishap.Restarted],
        },
        new Trial(
            "Player.SetShipInuseComponent",
            static port =>
            {
                port.GrantComponents("Erie", experience: 0);
                OpenRefit(port, "Erie", "Parts/Erie_body_2");
            },
            static port => port.Click("Action/Go")
        ),
        new Trial(
            "Player.Exchange ship",
            static port =>
            {
                port.GrantComponents("Erie", TypeOf("Sampson").ResearchExperience - 50);
                OpenRefit(port, "Sampson");
            },
            static port => Confirm(port)
        )
        {
            // The next login declares Erie elite.
            Except = [Mishap.Restarted],
        },
        new Trial(
            "Player.SetEliteShips",
            static port =>
            {
                port.GrantComponents("Erie", TypeOf("Sampson").ResearchExperience - 50);
                OpenRefit(port, "Sampson");
            },
            static port => Confirm(port)
        )
        {
            Except = [Mishap.Refused],
        },
        new Trial(
            "Player.Research ship",
            static port =>
            {
                port.Game.OnServer(static player =>
                    player.World.Harbour.Research(player, player.World.Tables.Catalogue.ShipOf("Sampson")!)
                );
                OpenRefit(port, "Sampson");
            },
            static port => Confirm(port)
        ),
        new Trial("Player.Research premium", static port => OpenRefit(port, "Hood"), static port => Confirm(port)),
        new Trial(
            "Player.Research preview",
            static port =>
            {
                port.SetItem("diamond", 50_000);
                PreviewShipView.Open(TypeOf("Hood"))!.Offer(TypeOf("Hood"));
            },
            static port =>
            {
                port.Click("PreviewShip/Buy");
                port.Click("BuyGoodComfirmPanel/Yes");
            }
        ),
        new Trial("Player.SellShip", static port => OpenRefit(port, "Albany"), static port => Confirm(port, "Sell")),
        new Trial("Player.SellShip equipped", static port => OpenRefit(port, "Erie"), static port => Confirm(port, "Sell")),
        new Trial(
            "Player.SetEquipedShip",
            static port => port.Choose("Albany"),
            static port => GameUtil.EquipShip(Own("Albany")!.Id, static () => { })
        ),
        new Trial(
            "Player.ExchangeBattleExperience",
            static port =>
            {
                port.Give("Hood");
                port.GrantComponents("Hood", experience: 10_000);
                port.Click("Currencies/9");
            },
            static port =>
            {
                port.Click("ExchangeExp/Yes");
                port.Click("BuyGoodComfirmPanel/Yes");
            }
        ),
        new Trial(
            "Game.RepairShip",
            static port => port.Change("Albany", static ship => ship.RepairGold = 100),
            static port => port.Click("ShipSelectPanel/Albany")
        ),
        new Trial(
            "Player.UpdateRank",
            static _ => { },
            static port =>
                port.Game.OnServer(static player => player.Items.Add(ItemId.Get("experience"), 2000, ItemChangedReason.ReasonTaskRewad))
        )
        {
            Except = [Mishap.Refused],
        }
    );

    public static TheoryData<string, Mishap> Cases =>
        s_table.Cases(
            ("Game.RepairShip", Mishap.Refused),
            ("Player.UpdateRank", Mishap.BackTooLate),
            ("Player.UpdateRank", Mishap.TakenAway)
        );

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    private static void OpenRefit(PlayedPort port, string ship, params string[] clicks)
    {
        port.SetItem("gold", 10_000_000);
        port.SetItem("diamond", 50_000);
        port.SetItem("battle_experience", 50_000);
        RefitPanel.Open(TypeOf(ship));
        foreach (string click in clicks)
            port.Click(click);
    }

    private static void Confirm(PlayedPort port, string button = "Yes")
    {
        port.Click("Action/Go");
        port.Click($"RefitTipsPanel/{button}");
    }
}
