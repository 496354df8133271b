using Keel;

namespace Ostrel.Client.App;

/// <summary>What the server's operator has to say before the login. It takes the logo's place; without one the logo stays.</summary>
public sealed class LoginNoticePanel : Component
{
    public Node Card = null!;
    public Label NoticeTitle = null!;
    public Label TiemLabel = null!;
    public Label NoticeContent = null!;

    private Routine? _loading;

    private static string NoticeURL =>
        $"{OnlineManager.ShareManager().ResourceUpdateServer.ResourceUrl}/text/{Uri.EscapeDataString(GameConstants.Channel)}/notice.txt";

    public void LoadNotice()
    {
        _loading?.Stop();
        _loading = Run(Load());
    }

    /// <summary>A notice that is still on its way stays away too.</summary>
    public void Hide()
    {
        _loading?.Stop();
        Card.Active = false;
    }

    private IEnumerable<Wait> Load()
    {
        if (!Uri.TryCreate(NoticeURL, UriKind.Absolute, out Uri? address))
            yield break;
        var file = new Download(address);
        yield return Wait.Until(() => file.IsDone);
        if (file.Error is null)
        {
            string[] lines = file.Text.TrimStart('\uFEFF').ReplaceLineEndings("\n").Split('\n', 3);
            NoticeTitle.Text = lines[0].Trim();
            TiemLabel.Text = lines.ElementAtOrDefault(1)?.Trim() ?? "";
            NoticeContent.Text = lines.ElementAtOrDefault(2) ?? "";
        }
        Card.Active = file.Error is null;
        LoadingScene.instance?.LogoIcon.Active = !Card.Active;
    }
}
