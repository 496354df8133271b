using Keel;

namespace Ostrel.Client.Platform;

/// <summary>An activity that takes place on the web: <c>WebActivityController.Show(0, null).OpenByURL(address)</c>.</summary>
[Single]
public sealed class WebActivityController : Component
{
    public WebPagePanel Page = null!;

    private int _activityId;
    private Action<int>? _closed;

    /// <summary>There is one view at a time; a second call finds the open one.</summary>
    /// <param name="closeCallback">Called with the activity's id when the view is closed.</param>
    public static WebActivityController Show(int activityId, Action<int>? closeCallback)
    {
        WebActivityController view =
            Engine.Current.Singles.Get<WebActivityController>() ?? WebPagePanel.Open<WebActivityController>("WebActivityWebView");
        view._activityId = activityId;
        view._closed = closeCallback ?? view._closed;
        return view;
    }

    /// <param name="url">{0} is the player's id, {1} the server's, {2} the server tag, {3} the protocol's version, {4} the time.</param>
    public void OpenByURL(string? url) =>
        ShowActivity(
            WebAddress.Fill(
                url,
                UserData.Instance.Info?.Id,
                AccountState.Current.ServerId,
                GameConstants.Channel,
                GameConstants.ProtocolVersion,
                DateTime.Now
            )
        );

    /// <param name="url">As in <see cref="OpenByURL"/>, but with the account's id as {2}, and the rest after it.</param>
    public void OpenByURLChannel(string? url) =>
        ShowActivity(
            WebAddress.Fill(
                url,
                UserData.Instance.Info?.Id,
                AccountState.Current.ServerId,
                OnlineManager.ShareManager().ovUserId,
                GameConstants.Channel,
                GameConstants.ProtocolVersion,
                DateTime.Now
            )
        );

    /// <summary>The lobby of the activities that are on for a limited time.</summary>
    public void OpenUserGuideURL() => OpenByURL(ClientConfig.GetValue("h5_lobby_limited_time"));

    protected override void OnCreated() => Page.Closed.Add(OnClosed);

    /// <summary>What the player did on the page may have changed what the server knows of him.</summary>
    private void OnClosed()
    {
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetInfo,
            OnlineManager.ShareManager().PlayerId,
            info => UserData.Instance.Info = info
        );
        _closed?.Invoke(_activityId);
    }

    private void ShowActivity(string address) => Page.Show(WebAddress.HostOf(address) is null ? "page_none" : "page_activity", address);
}
