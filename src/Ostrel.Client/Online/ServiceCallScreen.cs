using Keel;
using Orvanta.Common.Net.Service;

namespace Ostrel.Client.Online;

/// <summary>What the player sees while the server is asked something.</summary>
internal sealed class ServiceCallScreen : IServiceCallScreen
{
    /// <summary>
    /// After a session's end no answer comes, and the indicator would lock the way to the login for good. A match goes on whatever the port
    /// is asked.
    /// </summary>
    public void ShowIndicator()
    {
        if (OnlineManager.ShareManager() is { LoginSuccess: true, IsInMatch: false })
            LoadingScreen.Instance.Show(LoadingType.Indicator);
    }

    /// <summary>When the program ends with a call under way, the indicator is gone already.</summary>
    public void HideIndicator() => Engine.Current.Singles.Get<LoadingScreen>()?.Hide();

    public void ShowMessage(string text) => GameUtil.Alarm(text, noCloseBg: true);

    public void CloseLinks()
    {
        OnlineManager.ServiceConnection.ResetConnection();
        OnlineManager.ShareManager().DropBattleLink?.Invoke();
    }
}
