namespace Orvanta.Common;

public static partial class Util
{
    /// <summary>The last element whose key is not above <paramref name="v0"/>, in a sequence of rising keys.</summary>
    public static T? GetRank<T, TKey>(IEnumerable<T> container, TKey v0, Func<T, TKey> func)
        where TKey : IComparable<TKey> => container.TakeWhile(item => func(item).CompareTo(v0) <= 0).LastOrDefault();

    public static void LimitTo<T>(List<T> list, int limit)
    {
        if (list.Count > limit)
            list.RemoveRange(limit, list.Count - limit);
    }

    /// <summary>Appends the first items, then the second ones, each in place of an earlier item of its key.</summary>
    public static void MergeItems<T, TKey>(IEnumerable<T> items1, IEnumerable<T> items2, Func<T, TKey> keyFunc, List<T> ret)
    {
        ret.AddRange(items1);
        foreach (T item in items2)
        {
            TKey? key = keyFunc(item);
            int replaced = ret.FindIndex(other => EqualityComparer<TKey>.Default.Equals(keyFunc(other), key));
            if (replaced >= 0)
                ret.RemoveAt(replaced);
            ret.Add(item);
        }
    }

    /// <summary>A copy of part of the array; of all the rest without a length.</summary>
    public static T[] Sub<T>(T[] data, int index, int length = -1) =>
        data.AsSpan(index, length < 0 ? data.Length - index : length).ToArray();

    public static int SafeLength(byte[]? bytes) => bytes?.Length ?? 0;

    /// <summary>Takes out the first element; the default of an empty list.</summary>
    public static T? Shift<T>(List<T> list)
    {
        if (list.Count == 0)
            return default;
        T? first = list[0];
        list.RemoveAt(0);
        return first;
    }

    public static void ForEach<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> dict, Action<TKey, TValue> action)
    {
        foreach ((TKey key, TValue value) in dict)
            action(key, value);
    }

    public static TValue? GetValueOrDefault<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> dict, TKey key, TValue? def = default) =>
        dict.TryGetValue(key, out TValue? value) ? value : def;

    public static bool AlmostZero(double d, double precision = 1e-6) => Math.Abs(d) < precision;

    public static bool AlmostZero(float d, float precision = 1e-6f) => Math.Abs(d) < precision;
}
