namespace Orvanta.Common;

public static partial class Util
{
    private const string Charset = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    private static readonly ProgramValue<Random> s_random = new(Random.Shared);

    /// <summary>The source of the picks below; a seeded one repeats them.</summary>
    public static Random Random
    {
        get => s_random.Value;
        set => s_random.Value = value;
    }

    public static double RandomRange(double minimum, double maximum) => (maximum - minimum) * Random.NextDouble() + minimum;

    /// <summary>A whole number between the bounds, both included.</summary>
    public static int RandomIntRange(int minimum, int maximum) => (int)Random.NextInt64(minimum, maximum + 1L);

    public static string RandomString(int size = 32) => size <= 0 ? "" : new string(Random.GetItems<char>(Charset, size));

    /// <summary>Any element, taken out of the list when asked; the default of an empty list.</summary>
    public static T? RandomItem<T>(IList<T> list, bool remove = false)
    {
        if (list.Count == 0)
            return default;
        int index = Random.Next(list.Count);
        T? item = list[index];
        if (remove)
            list.RemoveAt(index);
        return item;
    }

    /// <summary>An element by its share of <paramref name="range"/>; the default for the share that none has.</summary>
    public static T? RandomItem<T>(IEnumerable<T> list, Func<T, double> percentager, double range = 100)
    {
        double left = Random.NextDouble() * range;
        foreach (T item in list)
        {
            left -= percentager(item);
            if (left < 0)
                return item;
        }
        return default;
    }

    /// <summary>The first element whose threshold reaches a number drawn below <paramref name="range"/>.</summary>
    /// <param name="milestonePercentager">Gives the thresholds, which rise along the array.</param>
    public static T BinaryRandomItem<T>(T[] array, Func<T, double> milestonePercentager, double range = 100)
    {
        if (array.Length == 0)
            throw new ArgumentException("binary search array empty");
        double drawn = Random.NextDouble() * range;
        int low = 0,
            high = array.Length - 1;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (drawn > milestonePercentager(array[middle]))
                low = middle + 1;
            else
                high = middle;
        }
        return array[low];
    }

    /// <summary>Puts the list into any of its orders, each as likely as the others.</summary>
    public static void Shuffle<T>(IList<T> list)
    {
        for (int i = list.Count - 1; i > 0; i--)
        {
            int other = Random.Next(i + 1);
            (list[i], list[other]) = (list[other], list[i]);
        }
    }
}
