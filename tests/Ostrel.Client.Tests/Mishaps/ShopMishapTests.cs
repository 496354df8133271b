using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Server.Battles;
using Ostrel.Server.Players;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class ShopMishapTests
{
    private const string Yes = "BuyGoodComfirmPanel(Clone)/Yes";
    private const long SupplyPack = 24002,
        SilverCrate = 22002,
        GrowthFund = 3003;

    private static readonly MishapTable s_table = new(
        new Trial(
            "Player.BuyGood",
            static port => Enter(port, "buy_supplies"),
            static port =>
            {
                port.Click("Bottom/Buy");
                port.Click("BatchBuyPanel(Clone)/Yes");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood limited",
            static port => Enter(port, "buy_mixing_package", SupplyPack),
            static port =>
            {
                port.Click("Bottom/Buy");
                port.Click("BatchBuyPanel(Clone)/Yes");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood crate",
            static port => Enter(port, "buy_supply_box", SilverCrate),
            static port =>
            {
                port.Click("Bottom/Buy");
                port.Click("SupplyBoxTip(Clone)/Buy");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood berth",
            static port =>
            {
                port.SetItem("diamond", 5000);
                ShopGoodManager.SwitchToShopPrefab(BuySeatPanel.Category);
            },
            static port =>
            {
                port.Click("BuySeatPanel(Clone)/Buy");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood roomcard",
            static port => port.SetItem("diamond", 5000),
            static port =>
            {
                GameUtil.BuyFleetRoomCard();
                port.Click("BuyRoomCardPanel(Clone)/Yes");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood pass",
            static port =>
            {
                port.SetItem("diamond", 5000);
                port.Click("MainSceneButtons/SeasonTicket");
            },
            static port =>
            {
                port.Click("Cards/Buy/Go");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood pass on its page",
            static port =>
            {
                port.SetItem("diamond", 5000);
                MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SeasonTicketPanel);
            },
            static port =>
            {
                port.Click("SeasonTicketPanel(Clone)/Go");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood fund",
            static port =>
            {
                port.SetItem("diamond", 5000);
                ActivityPanel.Open(activityId: GrowthFund);
            },
            static port =>
            {
                port.Click("GrowthFundTemplate(Clone)/Buy");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood sailor",
            static port => Enter(port, "buy_sailor"),
            static port =>
            {
                port.Click("Bottom/Buy");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood gift",
            static port =>
            {
                port.SetItem("diamond", 5000);
                TimeLimitGiftPanel.Show(GiftType.Daily);
            },
            static port =>
            {
                port.Click("TimeLimitGiftPanel(Clone)/27010/Buy");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.BuyGood free",
            static _ => TimeLimitGiftPanel.Show(GiftType.Daily),
            static port => port.Click("TimeLimitGiftPanel(Clone)/Claim")
        ),
        new Trial("Player.BuyGood vip", static port => EnterVip(port), static port => port.Click("VipPrefab(Clone)/Gift/Get")),
        new Trial("Player.ReceiveVipReward", static port => EnterVip(port), static port => port.Click("VipPrefab(Clone)/Reward/Get")),
        new Trial(
            "Player.RefreshRandomShop",
            static port => Enter(port, "random_shop"),
            static port =>
            {
                port.Click("Bottom/Refresh");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.ExchangeGold",
            static port =>
            {
                port.SetItem("diamond", 5000);
                ExchangeGoldPanel.CreateExchangeGoldPanel();
            },
            static port =>
            {
                port.Click("ExchangeGold(Clone)/Yes");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.ExchangeDiamond",
            static port =>
            {
                port.SetItem("point", 5000);
                ExchangeGoldPanel.CreateExchangeGoldPanel();
                port.Game.Shown<ExchangeGoldPanel>().Tabs.Current = 1;
            },
            static port =>
            {
                port.Click("ExchangeGold(Clone)/Yes");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.FillFuel",
            static port =>
            {
                port.Game.OnServer(static player => player.World.Get<FuelTank>().Spend(player, 30));
                port.Game.AwaitServer();
                BuyFuelPanel.Open();
            },
            static port => port.Click("BuyFuelPanel(Clone)/Yes")
        ),
        new Trial(
            "Player.BuyPvpEnergy",
            static port =>
            {
                port.Game.OnServer(static player => player.World.Get<BattleDay>().AddEnergy(player, -60));
                port.Game.AwaitServer();
            },
            static port =>
            {
                Assert.True(GameUtil.BuyResourceComfirmPanel(0));
                port.Click("SingleBuyGood(Clone)/Yes");
            }
        ),
        new Trial("Order.PlaceOrder", static port => Enter(port, "buy_diamond"), static port => port.Click("Bottom/Buy")),
        new Trial(
            "Order.PaidOrder",
            static port => Enter(port, "buy_diamond"),
            static port =>
            {
                port.Click("Bottom/Buy");
                port.Click("TestPaymentPanel(Clone)/Yes");
            }
        ),
        new Trial(
            "Order.PaidOrder first",
            static _ => TimeLimitGiftPanel.Show(GiftType.FirstRecharge),
            static port =>
            {
                port.Click("TimeLimitGiftPanel(Clone)/Buy");
                port.Click("TestPaymentPanel(Clone)/Yes");
            }
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases(("Player.BuyGood fund", Mishap.TakenAway));

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    private static void Enter(PlayedPort port, string tab, long good = 0)
    {
        port.SetItem("diamond", 5000);
        port.SetItem("gold", 1_000_000);
        ShopGoodManager.SwitchToShopPrefab(tab, good == 0 ? "" : $"{good}");
    }

    private static void EnterVip(PlayedPort port)
    {
        port.SetItem("diamond", 5000);
        port.Game.Give("vip_experience", port.Game.World.Vip.Levels[0].Experience);
        port.Game.Press<VipUpgradeTipsView>("Go");
    }
}
