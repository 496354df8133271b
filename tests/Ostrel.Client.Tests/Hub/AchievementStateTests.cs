/*
 * Sorts the levels of three achievements by state, for a given number of battles and of collected
 * rewards, and compares them as one line of text.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Hub;

public sealed class AchievementStateTests : IDisposable
{
    private const long Battles = 1,
        Victories = 2,
        Ladder = 11;

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>The levels of victories hang on those of battles; the ladder counts from rank 5.</summary>
    [Theory]
    [InlineData(0, 0, "1.1 Doing")]
    [InlineData(1_000_000, 0, "1.1 CanDo")]
    [InlineData(10, 1, "1.1 Done, 1.2 Doing, 2.1 CanDo, 2.2 CanDo, 2.3 Doing, 2.4 Doing")]
    public void A_level_opens_when_the_one_that_it_hangs_on_is_collected(long battles, long collected, string expected)
    {
        // Victories and ladder have the same values in each row, so only the battles decide. With
        // 25 victories, 2.1 and 2.2 can be collected, but they appear only in the row where 1.1
        // is. The ladder stays out in spite of its million, as the player's level is 4.
        var progress = new PlayerAchievements
        {
            Achievements =
            {
                new PlayerAchievement
                {
                    Id = Battles,
                    CurrentVal = battles,
                    RewardedLevel = collected,
                },
                new PlayerAchievement { Id = Victories, CurrentVal = 25 },
                new PlayerAchievement { Id = Ladder, CurrentVal = 1_000_000 },
            },
        };
        ILookup<AchievesStaus, Rules.Catalogue.AchievesReward> states = new AchievementStates(
            ItemManager.AchievementDictionary,
            progress,
            playerLevel: 4
        ).Sort();

        // Sorting the text puts the levels in order of achievement, not of state.
        IEnumerable<string> told = states.SelectMany(state => state.Select(level => $"{level.achievement_id}.{level.level} {state.Key}"));
        Assert.Equal(expected, string.Join(", ", told.Order()));
    }
}
