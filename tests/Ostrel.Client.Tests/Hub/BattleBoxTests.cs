/*
 * Checks how a day's experience is spread over the battle boxes.
 */
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tests.Hub;

public class BattleBoxTests
{
    [Theory]
    [InlineData(100, 1, 0, 0)]
    [InlineData(250, 1, 0.75, 0)]
    [InlineData(900, 1, 1, 1)]
    public void The_days_experience_fills_one_box_after_the_other(long experience, float first, float second, float third)
    {
        // Listed out of order, as the index counts, not the place or the id. Each box needs its
        // own amount: of 250, 100 fill the first and 150 of 200 make 0.75.
        var boxes = new BattleBoxSteps(
            """
            [{"box_id":9,"index":3,"battle_experience":300}, {"box_id":7,"index":1,"battle_experience":100},
             {"box_id":8,"index":2,"battle_experience":200}]
            """
        );

        Assert.Equal([first, second, third], Enumerable.Range(1, 3).Select(step => boxes.Progress(step, experience)));
    }
}
