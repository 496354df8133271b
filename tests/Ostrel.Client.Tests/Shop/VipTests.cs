/*
 * Plays one account through the VIP screen against a running test server: enough experience for
 * the second level, then that level's reward and pack, then a return for the reward of the first.
 * The steps build on one another, so their order matters. Expected gold and diamonds are carried
 * along in locals and compared with what the player owns after a claim. A local function turns the
 * visible state of an offer into three flags, which lets one assertion cover them together.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Client.Tests.Hub;
using Ostrel.Server.Tests;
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
        Assert.False(port.HasDot("GameTopBar/Account"));
        port.Click("GameTopBar/Account");
        VipView screen = game.Shown<VipView>();
        Assert.Equal((false, false, true), Offers(screen.Gift));
        long friends = FriendManager.GetMaxFriendCount();

        // Levels counts from zero and the item names from one, so index 1 goes with vip_reward_2
        // and vip_gift_2 below.
        game.Give("vip_experience", game.World.Vip.Levels[1].Experience);
        game.Press<VipUpgradeTipsView>("Go");
        // The server's own figure is the yardstick for the client. The check that it has grown
        // keeps the comparison from passing on a limit that never changed.
        int allowed = game.OnServer(self => self.World.Vip.Privilege(self, MaxFriendCount));
        Assert.True(allowed > friends);
        Assert.Equal(allowed, FriendManager.GetMaxFriendCount());
        Assert.Contains(screen.Privileges.AllBelow<Label>(), line => line.Text == Localized.Text("vip_MaxFriendCount", allowed));
        Assert.Equal(VipManager.GetPrivilegeValue(MaxFuel), player.Fuel!.Max);
        Assert.Equal(VipManager.GetPrivilegeValue(MaxDayPvpEnergy), player.PlayerDayPvpInfo!.DayRemainPvpEnergy);

        (long gold, long diamonds) = (player.GetItem("gold"), player.GetItem("diamond"));
        gold += game.World.Packed("gold", "vip_reward_2");
        diamonds += game.World.Packed("diamond", "vip_reward_2");
        screen.Reward.Get.Click();
        game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal((gold, diamonds), (player.GetItem("gold"), player.GetItem("diamond")));
        Assert.Equal((false, true, false), Offers(screen.Reward));

        // Read before the purchase, because the offer changes with it. The fall in diamonds,
        // written as text, must then equal the label: from 500 to 380 it has to say "120".
        string price = screen.Gift.Price!.Price.Text;
        screen.Gift.Get.Click();
        game.Press<ShowItemsFormBoxControl>("Ok");
        gold += game.World.Packed("gold", "vip_gift_2");
        Assert.Equal((gold, $"{diamonds - player.GetItem("diamond")}"), (player.GetItem("gold"), price));
        Assert.Equal((false, true, false), Offers(screen.Gift));

        // The reward of the first level waits.
        MainUISwitchContrller.Instance.Back();
        game.PlayUntil(() => port.HasDot("GameTopBar/Account"));
        port.Click("GameTopBar/Account");
        game.AwaitServer();
        Assert.Equal((false, true, false), Offers(screen.Gift));
        // Back to the first level, whose pack must still be for sale although that of the second
        // is sold.
        screen.Levels.Current = 0;
        Assert.Equal((true, false, false), Offers(screen.Gift));
        screen.Reward.Get.Click();
        game.Press<ShowItemsFormBoxControl>("Ok");
        MainUISwitchContrller.Instance.Back();
        game.PlayUntil(() => port.Shows("GameTopBar/Account"));
        // The pack of the first level is still unbought here, so the dot has to depend on waiting
        // rewards and not on packs.
        Assert.False(port.HasDot("GameTopBar/Account"));

        static (bool CanGet, bool IsDone, bool IsAhead) Offers(VipOffer offer) =>
            (offer.Get.Node.Active, offer.Done.Active, offer.Locked.Node.Active);
    }
}
