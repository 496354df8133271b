namespace Ostrel.Content.Tables;

/// <summary>Spreads the contents of item_packages.tsv over a row for each item.</summary>
public static class PackageBuilder
{
    public static void Build(Dataset data, Report report)
    {
        var source = data.Take("item_packages");
        var contents = data.Add(
            Table.Define("item_package", "id:id target_item_id:>player_item item_id:>player_item item_value:int item_duration")
        );
        foreach (var row in source.Rows)
        {
            if (ItemList.Parse(source.Get(row, "items")) is not { } parts)
            {
                report.Error(row.At, $"\"{source.Get(row, "items")}\" is no item list");
                continue;
            }

            foreach (var part in parts)
            {
                contents.Add(
                    row.At,
                    ("id", contents.Rows.Count + 1),
                    ("target_item_id", source.Get(row, "package")),
                    ("item_id", part.Item),
                    ("item_value", part.Count),
                    ("item_duration", part.Duration)
                );
            }
        }
    }
}
