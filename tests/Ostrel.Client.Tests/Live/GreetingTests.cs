/*
 * Plays three log-ins of one player and checks which popups greet him and in which order. The
 * first brings none, the second, a day later, brings rewards, news and an offer, and the third
 * leaves out the news. Close wants exactly one popup on the screen, so the order of the calls is
 * the order that is tested.
 */
using Keel;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Tests.Live;

public sealed class GreetingTests
{
    [Fact]
    public void A_returning_player_meets_what_he_can_collect_then_news_then_an_offer_and_a_new_one_nothing()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.Play(seconds: 3);
        Assert.Null(game.Find<PopupPanelView>());

        Return();
        game.Press<ActivityPanel>("Collect");
        game.Press<ShowItemsFormBoxControl>("Ok");
        Close<ActivityPanel>();
        game.Press<ActivityPopupPanel>("Yes");
        Close<ActivityPanel>();
        Close<TimeLimitGiftPanel>();
        game.Play(seconds: 1);
        Assert.Null(game.Find<PopupPanelView>());

        // The news of an event are told once.
        Return();
        Close<ActivityPanel>();
        Close<TimeLimitGiftPanel>();

        // The clock moves before the restart, so the log-in falls on a new day.
        void Return()
        {
            game.Clock.Skip(TimeSpan.FromDays(1));
            game.Restart();
            game.LogIn();
        }

        void Close<T>()
            where T : Component
        {
            T panel = game.Shown<T>();
            Assert.Single(game.Root.AllBelow<PopupPanelView>(), other => other.IsShown);
            panel.Node.Descendant("Close")!.Need<Button>().Click();
        }
    }
}
