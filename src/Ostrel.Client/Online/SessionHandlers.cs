using System.Text;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <summary>
/// Handles the events of the player's session: link lost and restored, session ended by the server, messages of the operators.
/// </summary>
[Single]
public sealed class SessionHandlers : Component
{
    /// <summary>Topic: the player has to log in again, and can do nothing else.</summary>
    public const string Ended = "SessionEnded";

    /// <summary>Shows that the session is over. The button can be pressed, whatever was waiting for the server.</summary>
    public static void TellEnd([NameOf("text")] string text, Action leave)
    {
        NotificationCenter.DefaultCenter.Announce(Ended);
        GameManager.ShareManager().Run(ShowEnd(text, leave));
    }

    protected override void OnCreated()
    {
        Node.KeepAcrossScenes();
        this.Observe(Engine.Suspension.Slept, static length => OnlineManager.ShareManager().OnSlept(length));
    }

    private static IEnumerable<Wait> ShowEnd(string text, Action leave)
    {
        LoadingScreen.Instance.NetConnectIndicator(false);
        // The message would go with the scene that is being left.
        while (MidScene.loadedMidScene)
            yield return Wait.Frame;
        LoadingScreen.Instance.HidePauseScreen();
        GameManager.ShareManager().RemoveSwallowMask();
        Engine.Current.Ui.Locks.ReleaseAll();
        GameUtil.Alarm(text, leave, noCloseBg: true);
    }

    private void OnServiceConnect() => LoadingScreen.Instance.NetConnectIndicator(false);

    private void OnServiceDisconnect()
    {
        // A match has a link of its own and goes on; the login shows its own progress.
        if (!OnlineManager.ShareManager().IsInMatch && SceneLoader.loadedSceneName != SceneLoader.Loading)
            LoadingScreen.Instance.NetConnectIndicator(true);
    }

    private void OnService_Player_Bye(PlayerBye bye)
    {
        Log.Default.WarnFormat("player bye {0} {1}", bye.Reason, bye.Detail);
        // The screens behind the message still read the player: he is forgotten by the loading scene.
        OnlineManager.CloseConnection();
        bool explained = bye.Reason == Constants.KickOffByMaster && !string.IsNullOrWhiteSpace(bye.Detail);
        TellEnd((explained ? bye.Detail : bye.Reason) ?? "", ChannelManager.Logout);
    }

    private InstructResponse OnService_System_Instruct(Instruct instruct)
    {
        bool isAlarm = instruct.Action == "alarm";
        if (isAlarm)
            GameUtil.Alarm(string.Join(' ', instruct.Args), noCloseBg: true);
        return new InstructResponse { Data = Encoding.UTF8.GetBytes(isAlarm ? "Displayed" : "unknown action") };
    }

    private void OnService_System_NotifyShutdown()
    {
        Log.Default.Warn("notified shutdown");
        OnlineManager.ShareManager().ResetServiceClient();
    }
}
