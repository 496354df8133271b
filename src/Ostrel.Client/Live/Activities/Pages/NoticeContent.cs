using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>A notice of the server. To open it is to have read it.</summary>
public sealed class NoticeContent : Component
{
    private const string OnlyPicture = "image";

    public Label Title = null!,
        Date = null!,
        Text = null!;
    public EventPicture Picture = null!;

    /// <summary>Title and text; a notice can be a picture alone.</summary>
    public Node Words = null!;

    public static bool IsRead(Notice notice) => Engine.Current.Preferences.GetInt(KeyOf(notice)) == 1;

    public void Show(Notice notice)
    {
        Engine.Preferences.Set(KeyOf(notice), 1);
        Words.Active = notice.Template != OnlyPicture;
        (Title.Text, Text.Text) = (notice.Title ?? "", notice.Content ?? "");
        Date.Text = notice.CreatedAt == 0 ? "" : Dates.Minute(notice.CreatedAt);
        Picture.Show(notice.Imagepath);
    }

    private static string KeyOf(Notice notice) => OwnPreferences.Key($"NoticeSign{notice.Id}");
}
