namespace Ostrel.Server.World;

/// <summary>Draws by weight.</summary>
public static class Chance
{
    public static T Pick<T>(this Random random, IReadOnlyList<T> choices, Func<T, double> weight)
    {
        double drawn = random.NextDouble() * choices.Sum(weight);
        foreach (T choice in choices)
        {
            drawn -= weight(choice);
            if (drawn < 0)
                return choice;
        }
        // Rounding can leave a trace of the sum.
        return choices[^1];
    }
}
