/*
 * Tries what happens to crates, wheels, the rebate machine, cards and codes when something goes
 * wrong around a command. A trial has a name, a step that leads the game up to the command, and a
 * step that clicks to send it. Cases gives xunit the pairs of trial and mishap, and the theory
 * hands a pair back to the table, which plays it. OpenBag and OpenCrate serve the trials in the
 * bag, while OpenWheel and OpenMachine reach their event pages through Show, which logs the player
 * out and in again. Draw opens crates on the server, with no click in the client.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Gear;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Server.Battles;
using Ostrel.Server.Live;
using Ostrel.Server.Packages;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Mishaps;

/// <summary>
/// A new case needs only a row in the table, as the theory itself holds no steps or checks.
/// </summary>
public sealed class CrateMishapTests
{
    /// <summary>
    /// Start of the paths on the wheel page; the trials add Once, Refill or Collect to it.
    /// </summary>
    private const string Wheel = "DrawWheelTemplate(Clone)";
    /// <summary>
    /// The second click of both refills, since Refill only brings up the question.
    /// </summary>
    private const string Yes = "BuyGoodComfirmPanel(Clone)/Yes";

    /// <summary>
    /// The name is what comes back to Play, so trials of one command need different words after it,
    /// as "many", "choice" and "wheel" do for Player.OpenPackage.
    /// </summary>
    private static readonly MishapTable s_table = new(
        new Trial("Player.OpenPackage", static port => OpenBag(port, "silver_crate", 3), static port => OpenCrate(port, "silver_crate")),
        new Trial(
            "Player.OpenPackage many",
            static port => OpenBag(port, "silver_crate", 3),
            static port =>
            {
                port.Click($"SupplyBox(Clone)/Held/{ItemId.Get("silver_crate")}");
                // Takes the whole stack of three, so that one command opens several crates; the
                // trial before this leaves the count alone.
                port.Click("SupplyBoxTip(Clone)/Foot/Count/All");
                port.Click("SupplyBoxTip(Clone)/Open");
            }
        ),
        new Trial(
            "Player.OpenPackage choice",
            static port => OpenBag(port, "choose_crate", 2),
            static port => OpenCrate(port, "choose_crate")
        ),
        new Trial(
            "Player.OpenPackage wheel",
            static port =>
            {
                // Given before OpenWheel, whose new login then finds the crates already there when
                // the page is built.
                port.Game.Give("accessory_crate", 2);
                OpenWheel(port, "armoury_wheel");
            },
            static port => port.Click($"{Wheel}/Once")
        ),
        new Trial(
            "Player.ResetRandomLimitedPackage",
            static port =>
            {
                // The three draws leave the crate partly used up, so that there is something to
                // refill.
                Draw(port, "accessory_crate", 3);
                // Gives two more crates, so that the crate has a row under Held to click.
                OpenBag(port, "accessory_crate", 2);
                port.Click($"SupplyBox(Clone)/Held/{ItemId.Get("accessory_crate")}");
            },
            static port =>
            {
                port.Click("SupplyBoxTip(Clone)/Refill");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.ResetRandomLimitedPackage wheel",
            static port =>
            {
                Draw(port, "accessory_crate", 3);
                OpenWheel(port, "armoury_wheel");
            },
            static port =>
            {
                port.Click($"{Wheel}/Refill");
                port.Click(Yes);
            }
        ),
        new Trial(
            "Player.SetOptionalWheelPackage",
            static port => OpenWheel(port, "treasure_wheel"),
            static port =>
            {
                // No spin yet: with nothing chosen for this wheel, the click brings up the
                // selector, and the command leaves with its Yes.
                port.Click($"{Wheel}/Once");
                // Takes whichever entry comes first and raises its click directly, so the trial
                // does not depend on what the wheel offers.
                port.Game.Shown<ItemsSelector>().Node.AllBelow<PackageEntry>().First().Clicked.Raise();
                port.Click("ItemsSelector(Clone)/Yes");
            }
        ),
        new Trial(
            "Player.ReceivePackageAccumalateRewards",
            static port =>
            {
                // Six draws made beforehand count towards the reward for repeated draws, which
                // Collect then asks for.
                Draw(port, "treasure_wheel", 6);
                OpenWheel(port, "treasure_wheel");
            },
            static port => port.Click($"{Wheel}/Collect")
        ),
        new Trial(
            "Player.OpenBattleBox",
            static port =>
            {
                port.Game.OnServer(static player =>
                {
                    // Changes the server's record only; the push after it tells the client, which
                    // would otherwise go on showing the old figure.
                    player.World.Get<BattleDay>().Read(player).DayBattleExp = 100_000;
                    player.Push(Commands.Player.PlayerDayPvpChanged, player.Get<PlayerDayPvpInfo>());
                });
                // The pushed figure has to be in before the menu opens and shows the boxes.
                port.Game.AwaitServer();
                MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect);
            },
            static port => port.Click("Boxes/Next")
        ),
        new Trial(
            "Player.DrawRechargeRebate",
            static port => OpenMachine(port),
            static port => port.Click("LowRechargeRebase(Clone)/Pull")
        ),
        new Trial(
            "Player.LockRechargeRebate",
            static port =>
            {
                OpenMachine(port);
                port.Click("LowRechargeRebase(Clone)/Pull");
                // Lets the pull be answered and play out, as Keep is about the result that it
                // leaves.
                port.Game.Play(seconds: 5);
            },
            static port => port.Click("LowRechargeRebase(Clone)/Keep")
        ),
        new Trial(
            "Player.ReceiveRechargeRebate",
            static port =>
            {
                OpenMachine(port);
                port.Click("LowRechargeRebase(Clone)/Pull");
                port.Game.Play(seconds: 5);
            },
            static port =>
            {
                // Award only asks; the command goes out with the Yes that follows.
                port.Click("LowRechargeRebase(Clone)/Award");
                port.Click("ConfirmPanel(Clone)/Yes");
            }
        ),
        new Trial(
            "Player.UsePrivilegeCard",
            static port =>
            {
                // With two cards and one click, one should be left, so a card used up twice could
                // be told from one used once.
                port.Game.Give("gold_card", 2);
                ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);
            },
            static port => port.Click("Bonuses/Use")
        ),
        new Trial(
            "Player.ExchangeCode",
            static _ => ActivityPanel.Open(activityId: 3010),
            static port =>
            {
                port.Game.Shown<GiftCodePage>().Code.Text = "allhands";
                port.Click("ExchangeCodeTemplate(Clone)/Redeem");
            }
        ),
        new Trial(
            "Player.InviteCode",
            static port =>
            {
                // His own depends on chance.
                string code = $"{UserData.Instance.Info!.Id:X}0000";
                // The code is his id in hex and four zeros, so an id of 255 would give FF0000. It
                // is written on the server here and in the client next, so that both agree without
                // a push.
                port.Game.OnServer(player => player.Get<PlayerAccounts>().Accounts[0].InviteCode = code);
                UserData.Instance.Accounts!.Accounts[0].InviteCode = code;
                ActivityPanel.Open(
                    activityId: ActivityManager
                        .Instance.sActivitiesConfig.Single(static any => any.ShowTemplate == ActivityShowTemplate.InviteCodeTemplate)
                        .Id
                );
            },
            static port =>
            {
                // The code has to come from another account, so one is opened in the same world
                // just before the click.
                port.Game.Shown<InvitePage>().Code.Text = CodeOfAnother(port);
                port.Click("InviteCodeTemplate(Clone)/Redeem");
            }
        )
    );

    /// <summary>
    /// Found by its name through MemberData, so it has to stay public and static.
    /// </summary>
    public static TheoryData<string, Mishap> Cases => s_table.Cases(("Player.ExchangeCode", Mishap.Closed));

    [Theory]
    [MemberData(nameof(Cases))]
    public void What_is_given_or_drawn_is_the_players_once_and_seen(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>
    /// Leaves the bag open with the crate in it and diamonds at hand for a refill. The crate is
    /// given before the bag is opened.
    /// </summary>
    private static void OpenBag(PlayedPort port, string crate, long count)
    {
        port.SetItem("diamond", 5000);
        port.Game.Give(crate, count);
        port.Click("Package");
        // The rows under Held that the trials click next are on this tab.
        port.Game.Shown<SupplyBoxContorl>().Tabs.Current = 1;
    }

    /// <summary>
    /// Rows are named by the item's number, not its key, hence the lookup.
    /// </summary>
    private static void OpenCrate(PlayedPort port, string crate)
    {
        port.Click($"SupplyBox(Clone)/Held/{ItemId.Get(crate)}");
        port.Click("SupplyBoxTip(Clone)/Open");
    }

    /// <summary>
    /// Goes straight to the office on the server, so these draws belong to the preparation and are
    /// not the command on trial.
    /// </summary>
    private static void Draw(PlayedPort port, string crate, int count) =>
        port.Game.OnServer(player =>
            player.World.Get<PackageOffice>().Unpack(player, ItemId.Get(crate), count, ItemChangedReason.ReasonOpenPackage)
        );

    private static void OpenWheel(PlayedPort port, string wheel)
    {
        port.SetItem("diamond", 5000);
        // The event is known by a good among the targets of its first level. Any name but
        // treasure_wheel leads to 22004, so a third wheel needs a case of its own here.
        long good = wheel == "treasure_wheel" ? 22005 : 22004;
        Show(port, any => any.Levels[0].Target.Contains(good));
        // The page can be there before its ring is filled, and a click on Once needs the slots.
        port.Game.PlayUntil(() => port.Game.Shown<DrawWheelTemplate>().Ring.Slots.Count > 0);
    }

    private static void OpenMachine(PlayedPort port)
    {
        Show(port, static any => any.ShowTemplate == ActivityShowTemplate.LowRechargeRebase);
        // Comes after Show, so the payment and the three draws reach a player who is already
        // logged in with the page open.
        port.Game.OnServer(static player => player.World.Get<RebateOffice>().CountPayment(player, 600));
        port.Game.Give("draw_times", 3);
    }

    /// <summary>
    /// Opens the page of the one event that fits. Single throws if none fits or more than one does,
    /// so the predicate has to be narrow.
    /// </summary>
    private static void Show(PlayedPort port, Predicate<Activity> isMeant)
    {
        // Has to come before the new login, so that the event is on when the client asks for its
        // list.
        port.Game.AwaitEvent(isMeant);
        // Nobody stays in port for so long.
        ChannelManager.Logout();
        port.Game.PressStart();
        port.Game.ReachHub();
        // Looked up only after the login, from the list that the client then has; an id of 3010
        // would give the link "Activity.3010".
        GameUtil.ActivityLink($"Activity.{ActivityManager.Instance.sActivitiesConfig.Single(any => isMeant(any)).Id}", -1);
    }

    /// <summary>
    /// Prepare has to run before the code is read, because the result is taken as not null.
    /// </summary>
    private static string CodeOfAnother(PlayedPort port) =>
        port.Game.World.Do(
            TestPurse.OpenAccount(port.Game.World, "a friend's device"),
            static friend =>
            {
                friend.World.Get<Invitations>().Prepare(friend);
                return friend.Get<PlayerAccounts>().Accounts[0].InviteCode!;
            }
        );
}
