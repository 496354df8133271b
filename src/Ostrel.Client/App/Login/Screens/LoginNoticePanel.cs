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

    /// <summary>Some hosts answer with a page of their own where they have no file.</summary>
    private static bool IsWebPage(string text) =>
        text.TrimStart() is var start
        && (
            start.StartsWith("<!doctype", StringComparison.OrdinalIgnoreCase)
            || start.StartsWith("<html", StringComparison.OrdinalIgnoreCase)
        );

    private IEnumerable<Wait> Load()
    {
        if (!Uri.TryCreate(NoticeURL, UriKind.Absolute, out Uri? address))
            yield break;
        var file = new Download(address);
        yield return Wait.Until(() => file.IsDone);
        string text = file.Error is null ? file.Text.TrimStart('\uFEFF') : "";
        string[] lines = text.ReplaceLineEndings("\n").Split('\n', 3);
        NoticeTitle.Text = lines[0].Trim();
        TiemLabel.Text = lines.ElementAtOrDefault(1)?.Trim() ?? "";
        NoticeContent.Text = lines.ElementAtOrDefault(2) ?? "";
        Card.Active = !string.IsNullOrWhiteSpace(text) && !IsWebPage(text);
        LoadingScene.instance?.LogoIcon.Active = !Card.Active;
    }
}
