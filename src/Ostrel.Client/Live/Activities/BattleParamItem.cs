/*
 * Fills one event card from a JSON object held in the event's title, and keeps its time or
 * progress text current. InitUI stores the event and the parsed title first, because the heading,
 * colours and status text are all read from them. ChangeBtnStatus then runs again whenever
 * PlayerTopics.ActivitiesChanged is announced; no timer runs here, so the remaining time moves on
 * only with such a call.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Live;

/// <summary>The card of an event that changes battles. The event's title is a JSON object with the card's texts and colours.</summary>
public sealed class BattleParamItem : Component
{
    private const long NoTarget = -1;

    private Activity? _activity;
    private JsonObject _title = [];

    public Label Title1 = null!,
        Title2 = null!,
        Title3 = null!,
        Restriction = null!;
    public Sprite Bg = null!;
    public Picture Picture = null!;

    /// <param name="picture">A downloaded picture; without one the event's address names a sprite.</param>
    public void InitUI(Activity activity, Texture? picture)
    {
        _activity = activity;
        // A title that is not a JSON object becomes an empty one, so its texts come out blank and
        // the colours stay as they were.
        _title = Json.TryParse(ActivityManager.GetLanguageString(activity.Title)) as JsonObject ?? [];
        (Picture.Texture, Picture.Node.Active, Bg.Node.Active) = (picture, picture is not null, picture is null);
        if (picture is null)
            Bg.Name = activity.PicUrl ?? "";
        (Title1.Text, Title2.Text) = (Field("title1"), Field("title2"));
        StyleHeading();
        ChangeBtnStatus();
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.ActivitiesChanged, ChangeBtnStatus);

    /// <summary>
    /// Picks the largest fitting unit and drops the rest: 30 hours give 1 day, 90 minutes give 1
    /// hour. Exactly 24 hours still count as hours, and zero or less reads as over.
    /// </summary>
    private static string TimeLeft(TimeSpan left) =>
        left.TotalHours > 24 ? Localized.Text("daysLab", left.Days)
        : left.TotalHours >= 1 ? Localized.Text("hourLab1", (int)left.TotalHours)
        : left.TotalMinutes >= 1 ? Localized.Text("minuteLab1", left.Minutes)
        : left > TimeSpan.Zero ? Localized.Text("miaoLab", left.Seconds)
        : Localized.Text("ActivityOver");

    private void ChangeBtnStatus()
    {
        // The topic can be announced before InitUI has set an event.
        if (_activity is not { } activity)
            return;
        long now = OnlineManager.ServerNowTimestamp,
            target = activity.Type == EventOffers.EnergyType ? activity.Levels[0].TargetValue : NoTarget;
        PlayerActivity? record = UserData.Instance.PlayerActivitys.Find(record => record.Id == activity.Id);
        Title3.Text =
            record is not null && activity.PlayerActivityDuration != 0
                ? GameUtil.TimeFormatString(record.CreateAt + activity.PlayerActivityDuration - now)
                : Field("title3");
        // EndTime counts in milliseconds from the begin, so the two are added. An energy event
        // shows progress instead, such as 30/100, with 0 while the player has no record.
        string left =
            target == NoTarget
                ? TimeLeft(TimeSpan.FromMilliseconds(activity.GetBeginTimeAt(0) + activity.EndTime - now))
                : $"{target - (record?.Levels.FirstOrDefault()?.Value ?? 0)}/{target}";
        Restriction.Node.Active = Field("title4") != "";
        Restriction.Text = Field("title4") + left;
    }

    private void StyleHeading()
    {
        Title1.Color = ColorOf("topcolor") ?? Title1.Color;
        Title1.BottomColor = ColorOf("buttoncolor") ?? Title1.BottomColor;
        if (!_title.ContainsKey("outline"))
            return;
        // From here on the title has an outline field; without one the effect, its colour and its
        // size stay untouched.
        Title1.EffectColor = ColorOf("outlinecolor") ?? Title1.EffectColor;
        Title1.Effect = Field("outline") switch
        {
            "true" => TextEffect.Outline,
            "false" => TextEffect.Shadow,
            _ => TextEffect.None,
        };
        // An effect has one distance for both directions.
        if (Field("position").Split('$') is [var x, _] && float.TryParse(x, CultureInfo.InvariantCulture, out float distance))
            Title1.EffectSize = distance;
    }

    private string Field(string name) => _title[name]?.ToString() ?? "";

    /// <summary>
    /// Null for text that does not parse, which lets StyleHeading keep the label's present colour.
    /// </summary>
    private Color? ColorOf(string name) => Color.TryParse("#" + Field(name), out Color color) ? color : null;
}
