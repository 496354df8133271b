/*
 * Plays matches against the server to check the battle screen as a whole and the strategy guide
 * that may follow. Each test starts from a logged-in PlayedGame, uses the panels as a player would
 * and waits for the server where an answer is needed. Whether the guide is due is kept in the
 * IsShow flag of GameStrategyManager, which a defeat sets and the opened guide clears.
 */
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Tests;

public sealed class MatchScreenTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public MatchScreenTests() => _game.LogIn();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_match_shows_every_player_counts_a_consumable_and_is_left_through_the_settings()
    {
        Server.Battles.Match match = _game.StartMatch();
        _game.Play(0.2);
        BattleTopMenu top = _game.Shown<BattleTopMenu>();
        Assert.Equal(match.Seats.Count(), top.LeftPart.Node.Children.Count + top.RightPart.Node.Children.Count);
        Assert.NotNull(_game.Find<BattleMap>());
        Assert.Null(_game.Find<BattleChat>());

        SupplyBattleItem smoke = _game
            .Root.AllBelow<SupplyBattleItem>()
            .First(item => item.itemProto.SubFamilie.KeyName == "smoke_generator");
        smoke.OnBtnBattleItem();
        // Both signs of use are awaited, the running cooldown on the button and the buff's icon,
        // because they need the server's answer and may not come together.
        _game.PlayUntil(() => smoke.Node.Numbers().Count > 0 && _game.Shown<BuffIconMenu>().Grid.Children.Count > 0);

        _game.Engine.Ui.Escaped.Raise();
        _game.Press<BattleSettingPanel>("DropOut");
        _game.Message("leave_match_ask").OkButton.Click();
        _game.ReachHub();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_strategy_guide_is_offered_after_a_defeat_only(bool isVictory)
    {
        _game.StartMatch();
        _game.EndMatch(isVictory);

        Assert.Equal(!isVictory, GameStrategyManager.Instance.IsShow);
    }

    [Fact]
    public void A_waiting_strategy_guide_opens_once_the_menus_are_closed_and_leads_on()
    {
        MainUISwitchContrller menus = MainUISwitchContrller.Instance;
        // With the menus hidden the guide is due but must hold back; a second of play gives it the
        // chance to open too early.
        menus.ChangeMenu(MainUIMenu.Hide);
        GameStrategyManager.Instance.IsShow = true;
        GameStrategyManager.Instance.OnChangeGameStrategy();
        _game.Play(1);
        Assert.Null(_game.Find<GameStrategyPanel>());

        menus.Back();
        GameStrategyPanel guide = _game.Shown<GameStrategyPanel>();
        _game.Play(0.1);
        // Choosing the last entry changes the items beside the menu, so a moment passes before its
        // "Go" button is looked for.
        guide.Menu.Children[^1].Need<Toggle>().IsOn = true;
        _game.Play(0.1);
        guide.Items.Descendant("Go")!.Need<Button>().Click();

        _game.Shown<ExchangeGoldPanel>();
        Assert.False(GameStrategyManager.Instance.IsShow);
    }
}
