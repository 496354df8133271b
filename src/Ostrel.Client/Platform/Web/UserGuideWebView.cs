using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Terms that the player is asked to agree to. Closing them agrees to nothing.</summary>
public sealed class UserGuideWebView : Component
{
    public WebPagePanel Page = null!;

    private Action? _agree;

    public static UserGuideWebView Show() => WebPagePanel.Open<UserGuideWebView>("UserGuideWebView");

    public void OpenUserGuideURL(Action? agree)
    {
        _agree = agree;
        Page.Show("page_agreement", ClientConfig.GetValue("user_guide_url"));
    }

    public void OpenPrivacyURL(Action? agree)
    {
        _agree = agree;
        Page.Show("page_privacy", WebViewController.PrivacyAddress);
    }

    private void OnAgreeClick()
    {
        Page.Close();
        _agree?.Invoke();
    }
}
