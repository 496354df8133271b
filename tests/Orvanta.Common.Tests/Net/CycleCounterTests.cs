/*
 * Steps a CycleCounter past its maximum to show that both bounds are inclusive.
 */
namespace Orvanta.Common.Tests.Net;

public class CycleCounterTests
{
    [Fact]
    public void Runs_from_minimum_to_maximum_and_starts_again()
    {
        var counter = new CycleCounter(1, 3);
        Assert.Equal([1, 2, 3, 1], Enumerable.Range(0, 4).Select(_ => counter.Next));
    }
}
