using Keel;

namespace Ostrel.Client.App;

/// <summary>Asks once for both consents, and offers no way on without them.</summary>
public sealed class ReadMePanel : Component
{
    private const string AcceptedKey = "hasShowReadMe";

    public Toggle Terms = null!,
        Privacy = null!;
    public Button AgreeButton = null!;

    private Action? _success;

    /// <summary>Runs the action when the player has agreed: at once if he did so before.</summary>
    public static void Show(Action action)
    {
        if (Engine.Current.Preferences.GetWhole(AcceptedKey) != 0)
            action();
        else
            UiRoot.Open<ReadMePanel>("ReadMePanel")?._success = action;
    }

    protected override void OnStarted()
    {
        Terms.Changed.Add(CheckStatus);
        Privacy.Changed.Add(CheckStatus);
        CheckStatus(false);
    }

    private void CheckStatus(bool _) => AgreeButton.CanPress = Terms.IsOn && Privacy.IsOn;

    private void ShowTerms() => UserGuideWebView.Show().OpenUserGuideURL(() => Terms.IsOn = true);

    private void ShowPrivacy() => UserGuideWebView.Show().OpenPrivacyURL(() => Privacy.IsOn = true);

    private void OnAgreeClick()
    {
        Node.Destroy();
        GameUtil.Infor("LocalizeString272");
        Engine.Preferences.Set(AcceptedKey, 1);
        if (_success is not null)
            Timeout.Instance.Add(1000, _success);
    }
}
