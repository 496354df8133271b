/*
 * Reads values by name from loose objects and from database rows, with a fallback where a value is
 * missing. Object lookups go through NamedValues.Of; row lookups use the column indexer and treat
 * DBNull as missing. The GetDefaultString pair builds on the GetString pair. The code keeps no
 * state, so calls may come in any order.
 */
using System.Data;

namespace Orvanta.Common;

/// <summary>Values out of loose records and database rows.</summary>
public static partial class Util
{
    /// <summary>A member of a map by text or of a record made on the spot.</summary>
    public static object? TryGetField(object obj, string field, out bool hasValue)
    {
        // A null from NamedValues.Of becomes an empty sequence, so such an object ends as "not
        // found".
        foreach ((string name, object? value) in NamedValues.Of(obj) ?? [])
        {
            // Matching is ordinal and case-sensitive, and the first match ends the search.
            if (name != field)
                continue;
            // Set even when the value is null; this alone tells a null member from an absent one.
            hasValue = true;
            return value;
        }
        hasValue = false;
        return null;
    }

    public static T? TryGetField<T>(object obj, string field, T? def = default)
    {
        object? value = TryGetField(obj, field, out bool hasValue);
        // The fallback serves absent members only. A boxed value must be unboxed to its own type:
        // a boxed int asked for as long throws InvalidCastException.
        return hasValue ? (T?)value : def;
    }

    /// <summary>
    /// A plain null gives false; only DBNull counts.
    /// </summary>
    public static bool IsDBNull(object? obj) => obj is DBNull;

    /// <summary>
    /// The cast unboxes without converting, so T must match the column's type.
    /// </summary>
    public static T? Get<T>(DataRow row, string col, T? def = default) => IsDBNull(row[col]) ? def : (T)row[col];

    public static T? Get<T>(IDataRecord row, string col, T? def = default) => IsDBNull(row[col]) ? def : (T)row[col];

    /// <summary>
    /// Converts a value of another type by its ToString, so a column holding 42 gives "42".
    /// </summary>
    public static string? GetString(DataRow row, string col) => IsDBNull(row[col]) ? null : row[col].ToString();

    public static string? GetString(IDataRecord row, string col) => IsDBNull(row[col]) ? null : row[col].ToString();

    /// <summary>
    /// An empty string in the column is kept; the fallback replaces only null.
    /// </summary>
    public static string GetDefaultString(DataRow row, string col, string def = "") => GetString(row, col) ?? def;

    public static string GetDefaultString(IDataRecord row, string col, string def = "") => GetString(row, col) ?? def;
}
