using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Store;
using Ostrel.Server.Tables;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerActivitys), "PlayerActivitys")]

namespace Ostrel.Server.Live;

/// <summary>Tells clients of the server's events. They work out themselves which of them are on.</summary>
public sealed class ActivityOffice(GameTables tables)
{
    /// <summary>In the order in which the tables number them, from 1.</summary>
    private static readonly string[] Languages = ["zh_CN", "en_US", "zh_TW", "kr_KR"];

    /// <summary>All events, running or not.</summary>
    public List<Activity> Events => Whole.Activitys;

    private ActivityConfig Whole => field ??= MakeConfig();

    /// <summary>What is cheaper for a player now.</summary>
    public EventOffers OffersTo(Player player) => new(Events, player.World.Clock.UnixNow, player.Info.CreatedAt);

    /// <summary>The player's progress, and all events unless the client has them already.</summary>
    public GetActivitysResponse Read(Player player, string? heldVersion)
    {
        var reply = new GetActivitysResponse
        {
            Config = heldVersion == Whole.Version ? new ActivityConfig { Version = heldVersion } : Whole,
        };
        reply.PlayerActivities.AddRange(player.Get<PlayerActivitys>().Activities);
        return reply;
    }

    private ActivityConfig MakeConfig()
    {
        ILookup<string, I18NText> texts = tables
            .Read(
                "SelectActivityTexts",
                row =>
                    (
                        Key: row.GetString("key")!,
                        Text: new I18NText { Language = Languages[row.GetInt("language") - 1], Text = row.GetString("text") }
                    )
            )
            .ToLookup(entry => entry.Key, entry => entry.Text);
        var config = new ActivityConfig();
        config.Activitys.AddRange(tables.Read("SelectActivities", row => Read(row, texts)));
        config.Version = Convert.ToHexString(SHA256.HashData(config.ToBytes()), 0, 8);
        return config;
    }

    private static Activity Read(IRow row, ILookup<string, I18NText> texts)
    {
        long id = row.GetInt("id"),
            begin = row.GetInt("begin_time"),
            duration = Util.ParseDuration(row.GetString("duration") ?? "");
        IEnumerable<I18NText> names = texts[row.GetString("name")!];
        var activity = new Activity
        {
            Id = id,
            Type = row.GetInt("type"),
            TabId = row.GetInt("tab_id"),
            ShowOrder = id,
            Name = Join(names),
            Title = Join(names.Select(AsTitle)),
            Detail = Join(texts[row.GetString("detail")!]),
            PicUrl = row.GetString("picture"),
            Link = row.GetString("link"),
            ShowTime = begin,
            BeginTime = begin,
            EndTime = duration,
            RewardTime = duration,
            // None of them has a page of its own.
            ShowTemplate = ActivityShowTemplate.BlankTemplate,
            BindShow = -1,
        };
        activity.Levels.Add(
            new ActivityLevel
            {
                ActivityId = id,
                Level = 1,
                TargetValue = row.GetInt("value"),
            }
        );
        if (row.GetInt("target") is not 0 and var target)
            activity.Levels[0].Target.Add(target);
        return activity;
    }

    private static I18NText AsTitle(I18NText name) =>
        new() { Language = name.Language, Text = new JsonObject { ["title1"] = name.Text }.ToJsonString() };

    private static I18NLanguage Join(IEnumerable<I18NText> texts)
    {
        var joined = new I18NLanguage();
        joined.Texts.AddRange(texts);
        return joined;
    }
}
