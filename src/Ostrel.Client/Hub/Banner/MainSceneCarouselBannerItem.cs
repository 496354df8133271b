using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;

namespace Ostrel.Client.Hub;

/// <summary>One offer of the banner: its picture and name, its discount, and how long it holds.</summary>
public sealed class MainSceneCarouselBannerItem : Component
{
    public EventPicture Picture = null!;
    public Label NameLabel = null!,
        DetailLabel = null!;

    /// <summary>Each on a tag of its own, which is hidden when it is empty.</summary>
    public Label DisCountLabel = null!,
        TimeLabel = null!;

    private string _link = ActivityLinks.None;

    public void SetData(Activity activity)
    {
        Node.Name = $"{activity.Id}";
        _link = activity.Link ?? ActivityLinks.None;
        Picture.Show(activity.PicUrl);
        var title = Json.TryParse(ActivityManager.GetLanguageString(activity.Title)) as JsonObject;
        NameLabel.Text = $"{title?["title1"]}";
        DetailLabel.Text = ActivityManager.GetLanguageString(activity.Detail);

        long price = activity.Levels[0].TargetValue;
        DisCountLabel.Text = $"-{100 - price}%";
        DisCountLabel.Node.Parent!.Active = price >= 1;
        TimeLabel.Node.Parent!.Active = activity.RewardTime >= 1;
        if (activity.RewardTime >= 1)
            TimeLabel.Text =
                OwnTimeLeft(activity) ?? GameUtil.CountDownTimeFormatString(activity.BeginTime + activity.RewardTime, durationShip: true);
    }

    public void Goto(int seasonPassId)
    {
        if (_link != ActivityLinks.None)
            GameUtil.ActivityLink(_link, seasonPassId);
    }

    /// <summary>Some events run for each player from the day on which he joined them.</summary>
    private static string? OwnTimeLeft(Activity banner)
    {
        if (banner.PlayerActivityDuration == 0)
            return null;
        if (banner.Link?.Split('.') is not ["Activity", var text] || !int.TryParse(text, out int id))
            return null;
        if (UserData.Instance.PlayerActivitys.Find(record => record.Id == id) is not { } joined)
            return null;
        long left = banner.PlayerActivityDuration + joined.CreateAt - OnlineManager.ServerNowTimestamp;
        return left < 0 ? null : GameUtil.TimeFormatString(left);
    }
}
