/*
 * Checks one cell against the kind of its column and converts it to what is stored. Read picks a
 * helper by kind, and each returns a pair in which a null error means that the value may be used.
 * Bad input thus comes back as a message, which the caller can report with the row's place.
 * References, items and lists are looked up in the dataset, so its Index must have run before the
 * first Read.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Content.Tables;

/// <summary>Turns a written cell into the value that the database holds.</summary>
public sealed class CellReader(Dataset data, Texts texts)
{
    /// <summary>The value, or what is wrong with the cell.</summary>
    public (object? Value, string? Error) Read(Column column, string cell) =>
        column.Kind switch
        {
            ColumnKind.Integer or ColumnKind.Id => cell.Length == 0 ? (0L, null) : Number(cell),
            ColumnKind.Real => Real(cell),
            ColumnKind.Reference => Reference(column.Target, cell),
            ColumnKind.Label => cell.Length == 0 || texts.Contains(cell) ? (cell, null) : (null, $"there is no text \"{cell}\""),
            ColumnKind.Json => Json(cell),
            ColumnKind.Items => Items(cell, parts => [.. parts.Select(Listed)]),
            ColumnKind.Item => cell.Length == 0 ? ("", null) : Items(cell, parts => (JsonArray)Listed(parts[0])),
            ColumnKind.Rewards => Items(cell, parts => [.. parts.Select(Reward)]),
            ColumnKind.List => Stored(List(column.Target, cell)),
            ColumnKind.Lists => Lists(column.Target, cell),
            ColumnKind.Date => Date(cell),
            ColumnKind.Recurrence => Recurrence(cell),
            _ => (cell, null),
        };

    /// <summary>
    /// Read handles the empty cell before coming here, so an empty text would be an error in this
    /// method.
    /// </summary>
    private static (object?, string?) Number(string cell) =>
        long.TryParse(cell, CultureInfo.InvariantCulture, out long number) ? (number, null) : (null, $"\"{cell}\" is no whole number");

    /// <summary>
    /// IsFinite is needed because TryParse also accepts NaN and infinity, and turns a number too
    /// large for a double, such as 1e999, into infinity.
    /// </summary>
    private static (object?, string?) Real(string cell) =>
        cell.Length == 0 ? (0.0, null)
        : double.TryParse(cell, CultureInfo.InvariantCulture, out double number) && double.IsFinite(number) ? (number, null)
        : (null, $"\"{cell}\" is no number");

    /// <summary>
    /// Empty and "0" both mean no row and are stored as 0 without a lookup. Anything else may be a
    /// key or the number of a known row.
    /// </summary>
    private (object?, string?) Reference(string table, string cell) =>
        cell is "" or "0" ? (0L, null)
        : data.TryResolve(table, cell, out long id) ? (id, null)
        : (null, $"\"{cell}\" is not in {table}");

    private static (object?, string?) Json(string cell)
    {
        if (cell.Length == 0)
            return ("", null);
        try
        {
            // Parsing serves only as a check; the cell is stored exactly as written. Disposing the
            // document returns its pooled memory.
            JsonDocument.Parse(cell).Dispose();
            return (cell, null);
        }
        catch (JsonException e)
        {
            return (null, $"bad JSON: {e.Message}");
        }
    }

    /// <summary>
    /// Shared by the three item kinds, which differ only in the store function. Every item is
    /// looked up before store runs, so store can rely on known items.
    /// </summary>
    private (object?, string?) Items(string cell, Func<List<ItemList.Part>, JsonArray> store)
    {
        if (ItemList.Parse(cell) is not { } parts)
            return (null, $"\"{cell}\" is no item list like \"gold*500, diamond*5\"");
        foreach (ItemList.Part part in parts)
        {
            if (!data.TryResolve("player_item", part.Item, out _))
                return (null, $"there is no item \"{part.Item}\"");
        }

        return (store(parts).ToJsonString(), null);
    }

    /// <summary>
    /// Gives [id, count], or [id, count, duration] if there is one. With id 7 for gold, "gold*500"
    /// becomes [7,500]. The lookup result can be ignored because Items has checked it. long.Parse
    /// throws on anything but a whole number.
    /// </summary>
    private JsonNode Listed(ItemList.Part part)
    {
        data.TryResolve("player_item", part.Item, out long id);
        var entry = new JsonArray(id, long.Parse(part.Count, CultureInfo.InvariantCulture));
        if (part.Duration.Length > 0)
            entry.Add(part.Duration);
        return entry;
    }

    /// <summary>
    /// Unlike Listed, this keeps the item as written and the count as text.
    /// </summary>
    private static JsonNode Reward(ItemList.Part part)
    {
        var entry = new JsonObject { ["item"] = part.Item, ["count"] = part.Count };
        if (part.Duration.Length > 0)
            entry["duration"] = part.Duration;
        return entry;
    }

    /// <summary>
    /// On an error the list is null, so the value becomes null too and the message passes through.
    /// </summary>
    private static (object?, string?) Stored((JsonArray? List, string? Error) read) => (read.List?.ToJsonString(), read.Error);

    /// <summary>
    /// "1, 70; 2, 30" becomes [[1,70],[2,30]], and an empty cell becomes []. The first bad part
    /// ends the reading.
    /// </summary>
    private (object?, string?) Lists(string table, string cell)
    {
        var lists = new JsonArray();
        foreach (string part in cell.Split("; ", StringSplitOptions.RemoveEmptyEntries))
        {
            (JsonArray? list, string? error) = List(table, part);
            if (error is not null)
                return (null, error);
            // The cast selects Add(JsonNode?); without it the compiler would choose the generic
            // Add.
            lists.Add((JsonNode?)list);
        }

        return (lists.ToJsonString(), null);
    }

    private (JsonArray? List, string? Error) List(string table, string cell)
    {
        var list = new JsonArray();
        foreach (string entry in cell.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            long id;
            // A 0 is accepted before any lookup, since no row needs to have that id. For other
            // entries the target "int" means plain numbers, and any other target names a table.
            if (entry == "0")
                list.Add(0);
            else if (table == "int" ? long.TryParse(entry, out id) : data.TryResolve(table, entry, out id))
                list.Add(id);
            else
                return (null, table == "int" ? $"\"{entry}\" is no whole number" : $"\"{entry}\" is not in {table}");
        }

        return (list, null);
    }

    /// <summary>
    /// A date without an offset is taken as UTC, and one with an offset is converted. One day after
    /// the start of 1970 gives 86400000.
    /// </summary>
    private static (object?, string?) Date(string cell) =>
        cell.Length == 0 ? (0L, null)
        : DateTimeOffset.TryParse(cell, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out DateTimeOffset date)
            ? (date.ToUnixTimeMilliseconds(), null)
        : (null, $"\"{cell}\" is no date");

    private static (object?, string?) Recurrence(string cell)
    {
        try
        {
            // The parsed result is dropped; the call is there for its FormatException, whose
            // message becomes the cell's error.
            if (cell.Length > 0)
                Rules.Calendar.Recurrence.Parse(cell);
            return (cell, null);
        }
        catch (FormatException e)
        {
            return (null, e.Message);
        }
    }
}
