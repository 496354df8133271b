/*
 * Checks the random picks and small list helpers of Util. The random ones are tested by
 * repetition: enough draws are made that a share outside the tolerance, or a value that never
 * comes up, is practically impossible. The others compare exact results, including what comes back
 * when nothing fits.
 */
namespace Orvanta.Common.Tests.Foundation;

public class CollectionTests
{
    [Fact]
    public void PicksByWeight()
    {
        const int draws = 20_000;
        double[] weights = [10, 20];
        // Weights are chances out of 100. They add up to 30 here, so about 70 percent of the draws
        // pick nothing and return the default, 0.
        var picks = Enumerable.Range(0, draws).Select(_ => Util.RandomItem(weights, w => w)).CountBy(w => w).ToDictionary();

        Assert.Equal(0.1, (double)picks[10] / draws, 0.02);
        Assert.Equal(0.2, (double)picks[20] / draws, 0.02);
        Assert.Equal(0.7, (double)picks[0] / draws, 0.02);

        double[] thresholds = [10, 50, 100];
        // Here the numbers are upper limits on one scale instead of separate chances: 50 is picked
        // for the part between 10 and 50, which is 40 percent.
        var reached = Enumerable.Range(0, draws).Select(_ => Util.BinaryRandomItem(thresholds, t => t)).CountBy(t => t).ToDictionary();
        Assert.Equal(0.4, (double)reached[50] / draws, 0.02);
        Assert.Throws<ArgumentException>(() => Util.BinaryRandomItem(Array.Empty<int>(), _ => 1));
    }

    [Fact]
    public void ShufflesIntoEveryOrder()
    {
        IEnumerable<string> orders = Enumerable
            .Range(0, 1000)
            .Select(_ =>
            {
                List<int> list = [1, 2, 3];
                Util.Shuffle(list);
                return string.Concat(list);
            });
        // Three items have 3 * 2 * 1 = 6 orders.
        Assert.Equal(6, orders.Distinct().Count());
    }

    [Fact]
    public void WholeNumbersIncludeBothBounds()
    {
        Assert.Equal([1, 2, 3], Enumerable.Range(0, 500).Select(_ => Util.RandomIntRange(1, 3)).Distinct().Order());
        Assert.Equal(3, Util.RandomIntRange(3, 3));
        Assert.Throws<ArgumentOutOfRangeException>(() => Util.RandomIntRange(3, 1));
    }

    [Theory]
    [InlineData(15, "b")]
    [InlineData(10, "b")]
    [InlineData(20, "c")]
    [InlineData(-1, null)]
    public void FindsTheRankReached(int experience, string? rank)
    {
        (string Name, int From)[] ranks = [("start", 0), ("a", 10), ("b", 10), ("c", 20)];
        // The last rank whose start is not above the experience wins, so of the two that start at
        // 10 it is "b". Below the first start the result is a default tuple with a null name.
        Assert.Equal(rank, Util.GetRank(ranks, experience, r => r.From).Name);
    }

    [Fact]
    public void MergesListsByKey()
    {
        List<string> merged = [];
        Util.MergeItems(["a1", "b1"], ["b2", "c2", "c3"], item => item[0], merged);
        // The first letter is the key. A later item replaces an earlier one with the same key at
        // its place, even within one list, as c3 does with c2.
        Assert.Equal(["a1", "b2", "c3"], merged);
    }

    [Fact]
    public void ReadsLooseRecords()
    {
        Assert.Equal(5, Util.TryGetField(new { id = 5 }, "id", 0));
        Assert.Equal(5, Util.TryGetField(new Dictionary<string, object?> { ["id"] = 5 }, "id", 0));
        // A missing name gives the fallback.
        Assert.Equal(7, Util.TryGetField(new { id = 5 }, "level", 7));
    }
}
