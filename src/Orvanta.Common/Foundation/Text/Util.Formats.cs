using System.Globalization;
using System.Numerics;

namespace Orvanta.Common;

/// <summary>Small formats of options, tables and addresses.</summary>
public static partial class Util
{
    private static readonly IReadOnlyDictionary<string, Vector4> s_predefinedColors = new Dictionary<string, Vector4>
    {
        ["black"] = new(0, 0, 0, 1),
        ["white"] = new(1, 1, 1, 1),
        ["red"] = new(1, 0, 0, 1),
        ["green"] = new(0, 1, 0, 1),
        ["blue"] = new(0, 0, 1, 1),
        ["cyan"] = new(0, 1, 1, 1),
        ["yellow"] = new(1, 235 / 255f, 4 / 255f, 1),
        ["magenta"] = new(1, 0, 1, 1),
        ["gray"] = new(0.5f, 0.5f, 0.5f, 1),
        ["grey"] = new(0.5f, 0.5f, 0.5f, 1),
    };

    /// <summary>The query text of a map or of a record made on the spot. Callers escape what needs it.</summary>
    public static string? FormatHTTPQueries(object o) =>
        NamedValues.Of(o) is { } queries
            ? string.Join(
                '&',
                queries.Select(query =>
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"{query.Key}={query.Value ?? throw new ArgumentException($"query {query.Key} has no value")}"
                    )
                )
            )
            : null;

    public static bool IsAnonymousType(Type t) => t.Name.Contains("AnonymousType") || t.Name.Contains("AnonType");

    /// <summary>Red, green, blue and alpha of "#RRGGBB" or of a colour's name.</summary>
    public static Vector4 GetColor(string color)
    {
        if (color.Length != 7 || color[0] != '#')
            return s_predefinedColors.TryGetValue(color, out Vector4 known) ? known : throw new ArgumentException("unknown color " + color);
        int rgb = int.Parse(color.AsSpan(1), NumberStyles.AllowHexSpecifier);
        return new Vector4(rgb >> 16, rgb >> 8 & 255, rgb & 255, 255) / 255;
    }

    public static string ParseModifyType(string text) => text.EndsWith('%') || text.EndsWith('‰') ? "ratio" : "numerical";

    /// <summary>The number of "0.5", "50%" or "500‰".</summary>
    public static double ParseRate(string text) =>
        text switch
        {
            [.. var number, '%'] => double.Parse(number) / 100,
            [.. var number, '‰'] => double.Parse(number) / 1000,
            _ => double.Parse(text),
        };
}
