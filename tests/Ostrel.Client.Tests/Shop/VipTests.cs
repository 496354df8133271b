using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Client.Tests.Hub;
using static Orvanta.Common.Battle.PrivilegeId;

namespace Ostrel.Client.Tests.Shop;

public sealed class VipTests
{
    [Fact]
    public void A_level_gives_its_privileges_its_reward_once_and_sells_its_pack_once()
    {
        using var port = new PlayedPort();
        PlayedGame game = port.Game;
        UserData player = UserData.Instance;
        port.Click("GameTopBar/Account");
        VipView screen = game.Shown<VipView>();
        Assert.Equal((false, false, true), Offers(screen.Gift));
        Assert.Equal(50, FriendManager.GetMaxFriendCount());

        game.Give("vip_experience", 300);
        game.Press<VipUpgradeTipsView>("Go");
        Assert.Equal((70, 70), (FriendManager.GetMaxFriendCount(), game.OnServer(self => self.World.Vip.Privilege(self, MaxFriendCount))));
        Assert.Contains(screen.Privileges.AllBelow<Label>(), line => line.Text == Localized.Text("vip_MaxFriendCount", 70));

        (long gold, long diamonds) = (player.GetItem("gold"), player.GetItem("diamond"));
        screen.Reward.Get.Click();
        game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal((gold + 20_000, diamonds + 20), (player.GetItem("gold"), player.GetItem("diamond")));
        Assert.Equal((false, true, false), Offers(screen.Reward));

        string price = screen.Gift.Price!.Price.Text;
        screen.Gift.Get.Click();
        game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal((gold + 80_000, $"{diamonds + 20 - player.GetItem("diamond")}"), (player.GetItem("gold"), price));
        Assert.Equal((false, true, false), Offers(screen.Gift));

        MainUISwitchContrller.Instance.Back();
        port.Click("GameTopBar/Account");
        game.AwaitServer();
        Assert.Equal((false, true, false), Offers(screen.Gift));
        screen.Levels.Current = 0;
        Assert.Equal((true, false, false), Offers(screen.Gift));

        static (bool CanGet, bool IsDone, bool IsAhead) Offers(VipOffer offer) =>
            (offer.Get.Node.Active, offer.Done.Active, offer.Locked.Node.Active);
    }
}
