using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>News of an event that has begun, with the way to it.</summary>
public sealed class ActivityPopupPanel : PopupPanelView
{
    public EventPicture Picture = null!;
    public Label Title = null!,
        Detail = null!;

    private string _link = ActivityLinks.None;

    /// <summary>Shows the news that the player has not seen yet; null if there are none.</summary>
    public static ActivityPopupPanel? Show()
    {
        if (ActivityManager.Instance.GetPopupActivity().Find(static news => !WasSeen(news)) is not { } activity)
            return null;
        Engine.Current.Preferences.Set(KeyOf(activity), $"{activity.BeginTime}");
        ActivityPopupPanel? panel = UiRoot.Open<ActivityPopupPanel>("ActivityPopup");
        panel?.Fill(activity);
        return panel;
    }

    /// <summary>Each time that an event comes back it is news again.</summary>
    private static bool WasSeen(Activity activity) => Engine.Current.Preferences.GetText(KeyOf(activity)) == $"{activity.BeginTime}";

    private static string KeyOf(Activity activity) => OwnPreferences.Key($"EventNews{activity.Id}");

    private void Fill(Activity activity)
    {
        Picture.Show(activity.PicUrl);
        Title.Text = ActivityManager.TitleOf(activity);
        Detail.Text = ActivityManager.GetLanguageString(activity.Detail);
        _link = activity.Link ?? ActivityLinks.None;
    }

    private void OnLook()
    {
        // What lies below waits until the player is back.
        SetShowNext(false);
        Node.Destroy();
        if (_link != ActivityLinks.None)
            GameUtil.ActivityLink(_link, -1);
    }
}
