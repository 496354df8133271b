using System.Text.Json.Nodes;
using Ostrel.Rules.Seasons;

namespace Ostrel.Client.Seasons;

/// <summary>A season as the tables describe it. Their rows serve in turn, so there is one for every number.</summary>
public sealed class SeasonPrototype
{
    private static readonly FromTables<Dictionary<long, SeasonPrototype>> s_known = new(() => []);

    private readonly string _name;
    private readonly string _detail;

    private SeasonPrototype(long id)
    {
        Id = id;
        using Orvanta.Db.DbQuery row = DB.Get().ReadOne(Sql.Client["SelectRankPrototypes"], id)!;
        (_name, _detail) = (row.GetString("i18n_name")!, row.GetString("i18n_detail")!);
        Pic = row.GetString("pic")!.Replace("{0}", id.ToString());
        DailyOpenPeriods = SeasonDailyOpenPeriod.Parse(row.GetString("day_open_periods"));
    }

    public long Id { get; }

    public string Name => Localized.Text(_name, Id);

    /// <summary>A sprite, or a number that stands for one.</summary>
    public string Pic { get; }

    public List<SeasonDailyOpenPeriod> DailyOpenPeriods { get; }

    /// <summary>The rules, in the player's language.</summary>
    public (string Title, string Content) Detail =>
        Json.TryParse(Localized.Text(_detail).Replace("\n", "\\n")) is JsonObject text
            ? ($"{text["Title"]}", $"{text["Content"]}")
            : ("", "");

    public static SeasonPrototype Get(long seasonId)
    {
        seasonId = Math.Max(0, seasonId);
        if (!s_known.Value.TryGetValue(seasonId, out SeasonPrototype? season))
            s_known.Value[seasonId] = season = new SeasonPrototype(seasonId);
        return season;
    }
}
