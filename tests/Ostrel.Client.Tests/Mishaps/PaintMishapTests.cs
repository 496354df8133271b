using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class PaintMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "Player.Exchange paint",
            static port => Open(port, "tiger"),
            static port =>
            {
                port.Click("PatternSelect/Buy");
                port.Click("BuyGoodComfirmPanel/Yes");
            }
        )
        {
            Except = [Mishap.BackTooLate, Mishap.Closed, Mishap.Restarted],
        },
        new Trial(
            "Player.SetShipConsuemDecoration",
            static port =>
            {
                port.SetItem("tiger", 2);
                Open(port, "tiger");
            },
            static port => port.Click("PatternSelect/Wear")
        ),
        new Trial(
            "Player.SetShipConsuemDecoration switch",
            static port =>
            {
                port.SetItem("tiger", 2);
                Open(port, "tiger");
                port.Click("PatternSelect/Wear");
                port.Game.AwaitServer();
            },
            static port => port.Find("Resupply/Check").Need<Toggle>().IsOn ^= true
        ),
        new Trial(
            "Player.SetShipHideDecoration",
            static port =>
            {
                port.Give("Hood");
                port.SetItem("tiger", 2);
                Open(port, "tiger");
                port.Click("PatternSelect/Wear");
                port.Game.AwaitServer();
            },
            static port => port.Find("Conceal/Check").Need<Toggle>().IsOn ^= true
        ),
        new Trial(
            "Player.RecycleDecorations",
            static port =>
            {
                port.Give("Yamato");
                port.SetItem("golden_dragon", 1);
                // Those that came while he was in port were exchanged at once.
                port.Game.OnServer(static player => player.Items.Find(ItemId.Get("golden_dragon"))!.Value = 4);
                UserData.Instance.PlayerItems!.Items.Find(static item => item.Id == ItemId.Get("golden_dragon"))!.Value = 4;
                Open(port, "golden_dragon");
            },
            static port =>
            {
                port.Click("PatternSelect/Recycle");
                port.Game.Play(seconds: 0.1);
                port.Find("PatternRecyclePanel").GetBelow<Toggle>()!.IsOn = true;
                port.Click("PatternRecyclePanel/Ok");
            }
        ),
        new Trial(
            "Player.RecycleDecorations duplicate",
            static port => port.Game.Give("golden_dragon", 1),
            static port =>
                port.Game.OnServer(static player => player.Items.Add(ItemId.Get("golden_dragon"), 1, ItemChangedReason.ReasonTaskRewad))
        )
        {
            Except = [Mishap.Refused],
        }
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    private static void Open(PlayedPort port, string scheme)
    {
        port.SetItem("gold", 10_000_000);
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.PatternSelect);
        port.Click($"PatternSelect/{scheme}");
    }
}
