using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Content.Tables.Ships;

/// <summary>Writes what can be said of a ship from its row, in every language.</summary>
public sealed class ShipTexts(Texts texts)
{
    private static readonly JsonSerializerOptions s_readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The ship's real measures in a sentence.</summary>
    public string AddFacts(Ship ship)
    {
        string key = $"ship_{ship.Key}_facts";
        string template = ship.Turrets.Length > 0 ? "ship_facts" : "ship_facts_carrier";
        object[] facts = [ship.Year, ship.Length, ship.Displacement, ship.Speed, ship.Turrets.Sum(t => t.Barrels), ship.Calibre];
        texts.Add(ship.At, key, InEach(language => string.Format(CultureInfo.InvariantCulture, texts[template, language], facts)));
        return key;
    }

    /// <summary>A JSON object with the role of the ship as title and what sets it apart as features.</summary>
    public string AddFeatures(Ship ship)
    {
        string key = $"ship_{ship.Key}_features";
        IEnumerable<string> traits = ship.Traits.Select(t => $"trait_{t.Key}{(t.Value > 0 ? "_more" : "_less")}");
        string[] features = traits.DefaultIfEmpty("trait_balanced").ToArray();
        texts.Add(
            ship.At,
            key,
            InEach(language =>
                new JsonObject
                {
                    ["title"] = texts[$"role_{ship.Class.Name}", language],
                    ["features"] = new JsonArray([.. features.Select(f => JsonValue.Create(texts[f, language]))]),
                }.ToJsonString(s_readable)
            )
        );
        return key;
    }

    private static string[] InEach(Func<int, string> text) => [.. Enumerable.Range(0, Texts.LanguageCount).Select(text)];
}
