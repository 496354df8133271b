/*
 * Makes a record per row by matching member names to column names and converting each value to the
 * member's type. Read works lazily, advancing the caller's cursor as records are requested, and
 * leaves closing it to the caller. The member list is built once per record type, and the column
 * plan once per call.
 */
using System.Globalization;
using System.Reflection;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>Fills records of one type from rows: each public field and settable property takes the column of its name.</summary>
internal static class RowLoader<T>
    where T : class, new()
{
    private const BindingFlags Public = BindingFlags.Public | BindingFlags.Instance;

    private static readonly Member[] s_members =
    [
        .. typeof(T).GetFields(Public).Where(f => !f.IsInitOnly).Select(f => new Member(f.Name, f.FieldType, f.SetValue)),
        .. typeof(T)
            .GetProperties(Public)
            .Where(p => p.SetMethod is { IsPublic: true })
            .Select(p => new Member(p.Name, p.PropertyType, p.SetValue)),
    ];

    public static IEnumerable<T> Read(DbQuery rows)
    {
        (Member Member, int Column)[]? plan = null;
        while (rows.Read())
        {
            // Made only after the first successful step, since FindColumn throws while no row has
            // been read. Members without a column are dropped and keep their defaults.
            plan ??= [.. s_members.Select(m => (m, rows.FindColumn(m.Name))).Where(m => m.Item2 >= 0)];
            var record = new T();
            foreach ((Member member, int column) in plan)
                if (rows.Value(column) is { } value)
                    Set(member, record, value);
            yield return record;
        }
    }

    private static void Set(Member member, T record, object value)
    {
        try
        {
            // A value that does not convert costs only its member: 300 for a byte overflows, is
            // logged, and the rest of the record still loads. Enum and nullable members end here
            // too, as ChangeType cannot produce them.
            value = Convert.ChangeType(value, member.Type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is InvalidCastException or FormatException or OverflowException)
        {
            Log.Console.Warn("change typ error");
            return;
        }
        try
        {
            member.Set(record, value);
        }
        catch
        {
            // Unlike a failed conversion, an error from the setter itself ends the whole load.
            Log.Console.Error($"sql error, {typeof(T).Name}.{member.Name}      value   {value}");
            throw;
        }
    }

    private sealed record Member(string Name, Type Type, Action<object, object> Set);
}
