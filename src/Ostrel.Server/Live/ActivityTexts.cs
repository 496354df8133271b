/*
 * Reads the event texts once, on construction, and groups the translations by key. The indexer
 * joins a key's translations as they stand, while TitleOf builds a JSON text for each language
 * that the name has, adding the detail and the time-left caption in that same language.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Live;

/// <summary>The texts of events in all languages, by their keys.</summary>
internal sealed class ActivityTexts(GameTables tables)
{
    /// <summary>In the order in which the tables number them, from 1.</summary>
    private static readonly string[] s_languages = ["zh_CN", "en_US", "zh_TW", "kr_KR"];

    /// <summary>
    /// Language 2 gives en_US; 0 or 5 falls outside the array and makes construction throw.
    /// </summary>
    private readonly ILookup<string, I18NText> _texts = tables
        .Read(
            "SelectActivityTexts",
            row =>
                (
                    Key: row.GetString("key")!,
                    Text: new I18NText { Language = s_languages[row.GetInt("language") - 1], Text = row.GetString("text") }
                )
        )
        .ToLookup(entry => entry.Key, entry => entry.Text);

    /// <summary>
    /// A lookup yields an empty sequence for an unknown key, so a missing text gives a result
    /// without entries, not an exception.
    /// </summary>
    public I18NLanguage this[string? key] => Join(_texts[key ?? ""]);

    /// <summary>The title of an event's page is a JSON text of its own for each language.</summary>
    public I18NLanguage TitleOf(string? name, string? detail)
    {
        // Two rows with the same key and language would make ToDictionary throw here, while the
        // indexer would return both.
        Dictionary<string, string?> details = _texts[detail ?? ""].ToDictionary(text => text.Language!, text => text.Text),
            timeLeft = _texts["event_time_left"].ToDictionary(text => text.Language!, text => text.Text);
        return Join(
            _texts[name ?? ""]
                .Select(text =>
                {
                    var title = new JsonObject { ["title1"] = text.Text };
                    if (details.GetValueOrDefault(text.Language!) is { Length: > 0 } more)
                    {
                        title["title2"] = more;
                        title["detail1"] = more;
                    }
                    if (timeLeft.GetValueOrDefault(text.Language!) is { } caption)
                        title["title4"] = caption;
                    return new I18NText { Language = text.Language, Text = title.ToJsonString() };
                })
        );
    }

    private static I18NLanguage Join(IEnumerable<I18NText> texts)
    {
        var joined = new I18NLanguage();
        joined.Texts.AddRange(texts);
        return joined;
    }
}
