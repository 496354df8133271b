using System.Reflection;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>
/// Fills records of one type from rows: each public field and settable property takes the column of its name.
/// How the members are set is worked out once for the type, where the columns stand once for each statement.
/// </summary>
internal static class RowLoader<T>
    where T : class, new()
{
    private const BindingFlags Public = BindingFlags.Public | BindingFlags.Instance;

    private static readonly MemberSetter[] Members =
    [
        .. typeof(T).GetFields(Public).Where(f => !f.IsInitOnly).Select(MemberSetter.Of),
        .. typeof(T).GetProperties(Public).Where(p => p.SetMethod is { IsPublic: true }).Select(MemberSetter.Of),
    ];

    public static IEnumerable<T> Read(DbQuery rows)
    {
        (MemberSetter Member, int Column)[]? plan = null;
        while (rows.Read())
        {
            plan ??= [.. Members.Select(m => (m, rows.FindColumn(m.Name))).Where(m => m.Item2 >= 0)];
            var record = new T();
            foreach (var (member, column) in plan)
                Set(member, record, rows, column);
            yield return record;
        }
    }

    private static void Set(MemberSetter member, T record, DbQuery rows, int column)
    {
        try
        {
            if (!member.TrySet(record, rows, column))
                Log.Console.Warn("change typ error");
        }
        catch
        {
            Log.Console.Error($"sql error, {typeof(T).Name}.{member.Name}      value   {rows.Value(column)}");
            throw;
        }
    }
}
