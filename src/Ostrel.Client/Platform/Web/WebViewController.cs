/*
 * Opens the account pages, each with its own title key, address and values, all shown by the one
 * WebPagePanel in Page. Show comes first, since it makes the instance on which the Open methods
 * are called. Addresses are filled from the client configuration; two pages pass null instead and
 * have only the game's own texts.
 */
using System.Runtime.InteropServices;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Platform;

/// <summary>The pages about the player's account and his rights: <c>WebViewController.Show().OpenPrivacyURL()</c>.</summary>
public sealed class WebViewController : Component
{
    /// <summary>
    /// Holds name, server, id and channel in the order that OpenModifyAccountURL uses too, as
    /// values are matched by position. Four empty strings stand in until SetLastLoginInfo is
    /// called.
    /// </summary>
    private static readonly ProgramValue<object?[]> s_lastLogin = new(["", "", "", ""]);

    public WebPagePanel Page = null!;

    internal static string PrivacyAddress =>
        WebAddress.Fill(ClientConfig.GetValue("account_privacy_url"), ChannelManager.GetChanelInfo("ChannelId"));

    public static WebViewController Show() => WebPagePanel.Open<WebViewController>("WebView");

    /// <summary>An account is closed while its player is logged out, so the page must know before who he was.</summary>
    public static void SetLastLoginInfo(long id, string name, string server, string channel) =>
        s_lastLogin.Value = [name, server, id, channel];

    public void OpenModifyAccountURL() =>
        ShowAccount(
            "page_account",
            "modify_account_url",
            [
                UserData.Instance.Info?.Name,
                OnlineManager.ShareManager().UsingServerName,
                UserData.Instance.Info?.Id,
                ChannelManager.GetChanelInfo("ChannelId"),
            ]
        );

    public void OpenCancelAccountURL() => ShowAccount("page_cancel", "cancel_account_url", s_lastLogin.Value);

    public void OpenPrivacyURL() => Page.Show("page_privacy", PrivacyAddress);

    public void OpenCollectedData()
    {
        // Without player data the name and id are null and the creation day is worked out from 0.
        PlayerInfo? player = UserData.Instance.Info;
        Page.Show(
            "page_collected",
            null,
            player?.Name,
            player?.Id,
            Dates.Day(player?.CreatedAt ?? 0),
            Environment.MachineName,
            RuntimeInformation.OSDescription,
            RuntimeInformation.ProcessArchitecture
        );
    }

    public void OpenICPURL() => Page.Show("page_registration", null);

    /// <summary>
    /// One array fills both the address and the page's texts, so reordering it changes both.
    /// </summary>
    private void ShowAccount([NameOf("text")] string page, string option, object?[] account) =>
        Page.Show(page, WebAddress.Fill(ClientConfig.GetValue(option), account), account);
}
