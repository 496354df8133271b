namespace Ostrel.Server.World;

/// <summary>Messages have no maps, so their lists are searched by a key.</summary>
internal static class Lists
{
    public static T FindOrAdd<T>(this List<T> list, Predicate<T> matches, Func<T> create)
    {
        if (list.Find(matches) is not { } found)
            list.Add(found = create());
        return found;
    }
}
