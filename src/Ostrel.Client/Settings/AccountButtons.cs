using Keel;

namespace Ostrel.Client.Settings;

/// <summary>The pages about the player's account, among the settings.</summary>
public sealed class AccountButtons : Component
{
    /// <summary>What has been collected about the player: the server may have a page with more than the game knows.</summary>
    private void LeftBtnClick() =>
        Commands.Player.H5_SpecialDeal.Read(
            GameConstants.Channel,
            isOffered =>
            {
                string? address = ClientConfig.GetValue("h5_setting_user_info");
                if (isOffered && !string.IsNullOrEmpty(address))
                    WebActivityController.Show(0, null).OpenByURLChannel(address);
                else
                    WebViewController.Show().OpenCollectedData();
            }
        );

    private void OnModifyInfoButtonClick() => WebViewController.Show().OpenModifyAccountURL();

    private void OnPrivacyButtonClick() => WebViewController.Show().OpenPrivacyURL();

    private void OnICPClick() => WebViewController.Show().OpenICPURL();

    /// <summary>An account can be closed only while nobody plays with it, so the page comes after the logout.</summary>
    private void OnCancelAccountButtonClick() =>
        GameUtil.Alert(
            Localized.Text("settings_cancel_account_ask"),
            () =>
            {
                if (UserData.Instance.Info is not { } player)
                    return;
                string server = OnlineManager.ShareManager().UsingServerName;
                WebViewController.SetLastLoginInfo(player.Id, player.Name ?? "", server, ChannelManager.GetChanelInfo("ChannelId"));
                ChannelManager.Logout();
                GameManager.ShareManager().Run(ShowCancelPage());
            }
        );

    private static IEnumerable<Wait> ShowCancelPage()
    {
        yield return Wait.Until(() => SceneLoader.loadedSceneName == SceneLoader.Loading);
        WebViewController.Show().OpenCancelAccountURL();
    }
}
