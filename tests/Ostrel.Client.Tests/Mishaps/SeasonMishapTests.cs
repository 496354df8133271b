using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Server.Players;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class SeasonMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "Season.ReceiveMeritRankReward",
            static port =>
            {
                port.EarnMerit(RankManager.Instance.GetLevel(12)!.requiredMerit, rewardedLevel: 11);
                RankManager.Instance.CheckMeritUpgrade();
            },
            static port => port.Game.Press<MeritUpGrade>("Ok")
        ),
        new Trial(
            "Player.ReceiveSeasonPassRewards",
            static port =>
            {
                BuyPass(port);
                port.Game.Give(Experience, 700);
                port.Game.PlayUntil(() => port.Shows("SeasonTicketPanel(Clone)/Collect"));
            },
            static port => port.Click("SeasonTicketPanel(Clone)/Collect")
        ),
        new Trial(
            "Player.UseSeasonPassExp",
            BuyPass,
            static port =>
            {
                var reward = new PlayerItem { Id = ItemManager.GetItemIdByKeyName(Experience), Value = 700 };
                port.Game.OnServer(player => player.World.Grants.Give(player, reward, ItemChangedReason.ReasonTaskRewad));
            }
        )
        {
            // The player has not asked for it.
            Except = [Mishap.Refused],
        },
        new Trial(
            "Player.ResetBattleData",
            static port =>
            {
                port.SetItem("diamond", 5000);
                ArchivesSceneControl.Open(0);
                port.Game.Engine.Play(0.1);
                port.Game.Shown<ArchivesSceneControl>().Kinds.Current = 2;
            },
            static port =>
            {
                SummaryPanel.ResetData();
                port.Click("BuyGoodComfirmPanel(Clone)/Yes");
            }
        )
    );

    /// <summary>The item that is the bought pass's experience.</summary>
    private static string Experience =>
        $"season_pass_exp_{SeasonPassStatus.Shown.Single(static pass => pass.Held is not null).SeasonPassItemID.ToString()[^1..]}";

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    private static void BuyPass(PlayedPort port)
    {
        port.SetItem("diamond", 5000);
        port.Click("MainSceneButtons/SeasonTicket");
        port.Click("Cards/Buy/Go");
        port.Game.Press<ShopGoodsBuyComfirmView>("Yes");
        port.Game.Shown<ShowItemsFormBoxControl>();
        port.Game.ClosePrompts();
        port.Click("Cards/Open");
        port.Game.Shown<SeasonTicketPanel>();
    }
}
