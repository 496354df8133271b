using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>The head of an event's page: its picture, what it is about, how long it lasts, and the way to where it takes place.</summary>
public sealed class ActivityHead : Component
{
    public EventPicture Picture = null!;
    public Label Title = null!,
        Detail = null!;

    /// <summary>How long it still runs, or how long rewards can still be collected; on a plate of its own.</summary>
    public CountDownLabel Clock = null!;
    public Node Time = null!;
    public Node Go = null!;

    private string _link = ActivityLinks.None;

    public void Show(Activity activity)
    {
        Picture.Show(activity.PicUrl);
        Title.Text = ActivityManager.TitleOf(activity);
        Detail.Text = ActivityManager.GetLanguageString(activity.Detail);
        _link = activity.ParentLink is { Length: > 0 } link ? link : ActivityLinks.None;
        Go.Active = _link != ActivityLinks.None;

        long now = OnlineManager.ServerNowTimestamp,
            begin = activity.GetBeginTimeAt(UserData.Instance.Info?.CreatedAt ?? 0);
        bool isOver = activity.EndTime != 0 && now >= begin + activity.EndTime;
        Time.Active = activity.EndTime != 0;
        Clock.Format = isOver ? "event_collect_in" : "event_ends_in";
        Clock.CountTo(begin + (isOver ? activity.RewardTime : activity.EndTime));
    }

    /// <summary>For who has a time of his own in the event.</summary>
    public void CountTo(long end)
    {
        Time.Active = true;
        Clock.Format = "event_ends_in";
        Clock.CountTo(end);
    }

    private void OnGo()
    {
        NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
        GameUtil.ActivityLink(_link, -1);
    }
}
