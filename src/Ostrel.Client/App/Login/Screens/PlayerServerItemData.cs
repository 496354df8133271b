using System.Globalization;
using System.Text.Json.Nodes;

namespace Ostrel.Client.App;

/// <summary>One role of an account, as the account service lists it.</summary>
/// <param name="Sever">The name of its server.</param>
public sealed record PlayerServerItemData(long Id, string Name, long Exp, long VipExp, long LoginAt, string Sever)
{
    /// <summary>Null for an entry without an id; whatever else is missing is empty.</summary>
    public static PlayerServerItemData? Read(JsonNode? entry)
    {
        if (entry is not JsonObject role || !long.TryParse(Text("pid"), CultureInfo.InvariantCulture, out long id))
            return null;
        return new PlayerServerItemData(id, Text("n"), Number("exp"), Number("vip"), Number("loginAt"), Text("server"));

        string Text(string member) => entry![member]?.ToString() ?? "";

        long Number(string member) => double.TryParse(Text(member), CultureInfo.InvariantCulture, out double number) ? (long)number : 0;
    }
}
