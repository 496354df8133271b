/*
 * Looks up what each row of a required list names, by key or by id, and reports every lookup that
 * fails. Read loads the lists; Check takes one at a time and needs the data and texts already
 * filled.
 */
namespace Ostrel.Content.Tables;

/// <summary>Checks content/tables/required: the rows that each feature looks up by a fixed key or id.</summary>
public static class Requirements
{
    public static List<Table> Read(string root, Report report) =>
        [.. ContentFiles.In(root, "tables/required", "*.tsv").Select(path => TableReader.Read(root, path, report)).OfType<Table>()];

    public static void Check(Table required, Dataset data, Texts texts, Report report)
    {
        foreach (Row row in required.Rows)
        {
            (string table, string key, string id) = (required.Get(row, "table"), required.Get(row, "key"), required.Get(row, "id"));
            // Texts are looked up by key in their own store, so the id of such a row has no
            // effect.
            if (table == "text")
            {
                if (!texts.Contains(key))
                    report.Error(row.At, $"the text \"{key}\" is missing");
            }
            else if (!data.TryResolve(table, key.Length > 0 ? key : id, out long found))
            {
                report.Error(row.At, $"{table} has no {(key.Length > 0 ? key : id)}");
            }
            else if (id.Length > 0 && found.ToString() != id)
            {
                // Ids are compared as text: "7" matches a found 7, "07" does not.
                report.Error(row.At, $"{table} {key} must have the id {id}, not {found}");
            }
        }
    }
}
