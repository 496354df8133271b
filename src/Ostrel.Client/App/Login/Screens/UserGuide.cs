using Keel;

namespace Ostrel.Client.App;

/// <summary>The player's consent to the agreement and the privacy policy, beside the start button. Once given, it is remembered.</summary>
public sealed class UserGuide : Component
{
    private const string TermsKey = "AgreeUserGuide",
        PrivacyKey = "AgreeUserGuide1";

    public Toggle Terms = null!,
        Privacy = null!;

    private static bool IsAsked => SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.HideKRCustomized);

    /// <summary>True if the player may start; else he is shown what is missing.</summary>
    public bool Insist()
    {
        if (!IsAsked || Terms.IsOn && Privacy.IsOn)
            return true;
        GameUtil.Infor("NeedAgreeUserGuide");
        Node.RestartTweens();
        return false;
    }

    protected override void OnStarted()
    {
        // With the game's own server nothing leaves the machine, and the boxes are ticked for the player.
        int usual = GameSettings.Current.HasOwnServer ? 1 : 0;
        Terms.IsOn = Engine.Preferences.GetWhole(TermsKey, usual) == 1;
        Privacy.IsOn = Engine.Preferences.GetWhole(PrivacyKey, usual) == 1;
        Node.Active = IsAsked;
    }

    protected override void OnDestroyed()
    {
        // What was ticked for the player is no consent to the terms of another server.
        if (GameSettings.Current.HasOwnServer)
            return;
        if (Terms.IsOn)
            Engine.Preferences.Set(TermsKey, 1);
        if (Privacy.IsOn)
            Engine.Preferences.Set(PrivacyKey, 1);
    }

    private void ShowPanel() => UserGuideWebView.Show().OpenUserGuideURL(() => Terms.IsOn = true);

    private void ShowSecrectPane() => UserGuideWebView.Show().OpenPrivacyURL(() => Privacy.IsOn = true);

    private void Reject() => Engine.Quit();
}
