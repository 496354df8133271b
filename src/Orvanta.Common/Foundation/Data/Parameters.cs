/*
 * Spreads a caller's values over a statement's parameters before it is stepped. Bind chooses by
 * the shape of the argument: one value for all positional parameters, a list in order, or named
 * members matched by name. All three ways end in BindValue, which picks the SQLite type from the
 * value's runtime type and throws when binding fails.
 */
using System.Collections;
using Orvanta.Common;
using SQLitePCL;

namespace Orvanta.Db;

/// <summary>Binds a caller's values to the parameters of a prepared statement.</summary>
internal static class Parameters
{
    public static void Bind(sqlite3_stmt statement, object? values)
    {
        switch (values)
        {
            case null:
                return;
            // Must stand before the list cases, because a byte array is also an IList and would be
            // spread out byte by byte.
            case string or byte[] or ValueType:
                BindAll(statement, values);
                return;
            // A list of one acts like a bare value: with [5], both marks in "a = ? or b = ?"
            // receive 5.
            case IList { Count: 1 } list:
                BindAll(statement, list[0]);
                return;
            case IList list:
                BindInOrder(statement, list);
                return;
            default:
                IEnumerable<KeyValuePair<string, object?>> named =
                    NamedValues.Of(values) ?? throw new ArgumentException("Invalid parameters");
                foreach ((string name, object? value) in named)
                    BindNamed(statement, name, value);
                return;
        }
    }

    /// <summary>A single value goes to every positional parameter.</summary>
    private static void BindAll(sqlite3_stmt statement, object? value)
    {
        // SQLite numbers parameters from 1.
        for (int i = 1; i <= raw.sqlite3_bind_parameter_count(statement); i++)
            if (IsPositional(statement, i))
                BindValue(statement, i, value);
    }

    private static void BindInOrder(sqlite3_stmt statement, IList values)
    {
        int next = 0;
        // Stops at whichever runs out first: surplus values are ignored, and parameters left
        // unbound read as NULL.
        for (int i = 1; i <= raw.sqlite3_bind_parameter_count(statement) && next < values.Count; i++)
            if (IsPositional(statement, i))
                BindValue(statement, i, values[next++]);
    }

    private static void BindNamed(sqlite3_stmt statement, string name, object? value)
    {
        int index = raw.sqlite3_bind_parameter_index(statement, name.StartsWith('@') ? name : "@" + name);
        // The index is 0 when the statement has no such parameter, so a record may carry members
        // that the statement does not use.
        if (index > 0)
            BindValue(statement, index, value);
    }

    private static bool IsPositional(sqlite3_stmt statement, int index) =>
        raw.sqlite3_bind_parameter_name(statement, index).utf8_to_string() is not { } name || name.StartsWith('?');

    private static void BindValue(sqlite3_stmt statement, int index, object? value)
    {
        // Enums are bound as their numbers, and a decimal goes through double, which can cost
        // digits. Other types, such as ulong or DateTime, are refused.
        int result = value switch
        {
            null => raw.sqlite3_bind_null(statement, index),
            string text => raw.sqlite3_bind_text(statement, index, text),
            byte[] bytes => raw.sqlite3_bind_blob(statement, index, bytes),
            double or float or decimal => raw.sqlite3_bind_double(statement, index, Convert.ToDouble(value)),
            bool or Enum or sbyte or byte or short or ushort or int or uint or long => raw.sqlite3_bind_int64(
                statement,
                index,
                Convert.ToInt64(value)
            ),
            _ => throw new ArgumentException($"a statement takes no parameter of type {value.GetType()}"),
        };
        if (result != raw.SQLITE_OK)
            throw new DatabaseException("Error with binding parameter " + index);
    }
}
