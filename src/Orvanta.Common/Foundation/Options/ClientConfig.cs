using System.Diagnostics.CodeAnalysis;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>The game's options by key: texts, numbers as their digits, and JSON that configures whole features.</summary>
public sealed class OptionTable(IReadOnlyDictionary<string, string> options)
{
    public string? this[string key] => options.GetValueOrDefault(key);

    /// <summary>Reads the text options, then the numeric ones; a text wins over a number of the same key.</summary>
    public static OptionTable Read(DB db, SqlFile sqls)
    {
        var options = new Dictionary<string, string>();
        using (DbQuery texts = db.Read("select keyname, value from common_string_option_prototypes"))
            while (texts.Read())
                options[texts.GetString("keyname")!] = texts.GetString("value")!;
        using (DbQuery numbers = db.Read(sqls["SelectOptions"]))
            while (numbers.Read())
                options.TryAdd(numbers.GetString("keyname")!, numbers.GetInt("value").ToString());
        return new OptionTable(options);
    }
}

/// <summary>The client's options.</summary>
public static class ClientConfig
{
    private static readonly FromTables<OptionTable> s_table = new(() => OptionTable.Read(DB.Get(), Sql.Client));

    [AllowNull]
    public static OptionTable Options
    {
        get => s_table.Value;
        set => s_table.Value = value;
    }

    public static string? GetValue(string key) => Options[key];
}
