/*
 * Checks what an event's card says is left: the time until its end when the target is -1, or else
 * the part of the target that the player has yet to reach. One card goes through both, as the test
 * changes the activity beneath it and announces the change.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Tests.Modes;

public sealed class BattleParamItemTests
{
    [Fact]
    public void The_card_shows_the_time_that_is_left_or_what_is_left_of_its_target()
    {
        using var port = new PlayedPort();
        // Both expected texts begin with "title4" from this title.
        var activity = new Activity
        {
            Id = 999,
            Type = EventOffers.EnergyType,
            BeginTime = OnlineManager.ServerNowTimestamp,
            EndTime = 90_000,
            Levels = { new ActivityLevel { TargetValue = -1 } },
            Title = new I18NLanguage
            {
                Texts =
                {
                    new I18NText { Language = "zh_CN", Text = """{"title4": "Left: ", "topcolor": "?"}""" },
                },
            },
        };
        BattleParamItem card = UiRoot.Open<BattleParamItem>("BattleParamItem")!;
        card.InitUI(activity, picture: null);
        Assert.Equal("Left: " + Localized.Text("minuteLab1", 1), card.Restriction.Text);

        activity.Levels[0].TargetValue = 5;
        // Found by the same Id as the activity. With 2 of 5 reached, 5 - 2 = 3 are left, hence
        // "3/5".
        UserData.Instance.PlayerActivitys.Add(new PlayerActivity { Id = 999, Levels = { new PlayerActivityLevel { Value = 2 } } });
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.ActivitiesChanged);
        Assert.Equal("Left: 3/5", card.Restriction.Text);
    }
}
