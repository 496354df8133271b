using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Content.Tables;

/// <summary>Gathers the text options: short ones from common_string_options.tsv, JSON ones from a file each in options/.</summary>
public static class OptionBuilder
{
    private static readonly JsonSerializerOptions s_compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static void Build(string root, Dataset data, Report report)
    {
        Table source = data.Take("common_string_options");
        Table options = data.Add(Table.Define("common_string_option", "keyname:key value"));
        options.Rows.AddRange(source.Rows);
        foreach (string path in ContentFiles.In(root, "tables/options", "*.json"))
        {
            string file = Path.GetRelativePath(root, path);
            try
            {
                string value = JsonNode.Parse(File.ReadAllText(path))!.ToJsonString(s_compact);
                options.Add(new Source(file, 1), ("keyname", Path.GetFileNameWithoutExtension(path)), ("value", value));
            }
            catch (JsonException e)
            {
                report.Error(new Source(file, (int)(e.LineNumber ?? 0) + 1), "bad JSON");
            }
        }
        AddBerthFees(data["shop_good"], options);
    }

    /// <summary>The client shows the fee of the next berth on the ship strip: the price of the good that the server sells.</summary>
    private static void AddBerthFees(Table goods, Table options)
    {
        if (goods.Rows.Find(row => goods.Get(row, "keyname") == "ship_berth") is not { } berth)
            return;
        IEnumerable<string> fees = ItemList.Parse(goods.Get(berth, "price"))?.Select(price => price.Count) ?? [];
        options.Add(berth.At, ("keyname", "buy_ship_seat"), ("value", $$"""{"diamonds":[{{string.Join(',', fees)}}]}"""));
    }
}
