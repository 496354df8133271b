/*
 * Holds one sailor of the tables as an immutable record, which Read fills from a row by column
 * name.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;

namespace Ostrel.Server.Crew;

/// <summary>A sailor of the tables: as which he joins.</summary>
public sealed record SailorPrototype(
    int Id,
    NewbieSailorType Type,
    int Quality,
    string Name,
    string Icon,
    int Title,
    long Nation,
    int Experience,
    IReadOnlyList<long> Skills,
    int Talent,
    string Attributes
)
{
    /// <summary>
    /// The skills column holds a JSON array of numbers; if it parses to something else, the list is
    /// empty. Missing attributes become an empty text, so Attributes isn't null.
    /// </summary>
    internal static SailorPrototype Read(IRow row) =>
        new(
            (int)row.GetInt("id"),
            (NewbieSailorType)row.GetInt("type"),
            (int)row.GetInt("quality"),
            row.GetString("i18n_name")!,
            row.GetString("born_icon")!,
            (int)row.GetInt("born_title"),
            row.GetInt("born_nation"),
            (int)row.GetInt("born_exp"),
            [.. (Json.Parse(row.GetString("skills")!) as JsonArray ?? []).Select(id => id!.GetValue<long>())],
            (int)row.GetInt("talent"),
            row.GetString("attributes") ?? ""
        );
}
