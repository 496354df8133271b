using System.Text;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Data;

namespace Ostrel.Client.App;

/// <summary>Hears how the player's session fares: lost and won back, ended by the server, or told something by its masters.</summary>
[Single]
public sealed class SessionHandlers : Component
{
    protected override void OnCreated() => Node.KeepAcrossScenes();

    private void OnServiceConnect() => LoadingScreen.Instance.NetConnectIndicator(false);

    private void OnServiceDisconnect()
    {
        // A battle has a link of its own and goes on; the login shows its own progress.
        if (OnlineManager.ShareManager().BattleClock is null && SceneLoader.loadedSceneName != SceneLoader.Loading)
            LoadingScreen.Instance.NetConnectIndicator(true);
    }

    private void OnService_Player_Bye(PlayerBye bye)
    {
        Log.Default.WarnFormat("player bye {0} {1}", bye.Reason, bye.Detail);
        OnlineManager.Clear();
        UserData.Clear();
        LoadingScreen.Instance.NetConnectIndicator(false);
        bool explained = bye.Reason == Constants.KickOffByMaster && !string.IsNullOrWhiteSpace(bye.Detail);
        GameUtil.Alarm((explained ? bye.Detail : bye.Reason) ?? "", ChannelManager.Logout, noCloseBg: true);
    }

    private InstructResponse OnService_System_Instruct(Instruct instruct)
    {
        bool isAlarm = instruct.Action == "alarm";
        if (isAlarm) GameUtil.Alarm(string.Join(' ', instruct.Args), noCloseBg: true);
        return new InstructResponse { Data = Encoding.UTF8.GetBytes(isAlarm ? "Displayed" : "unknown action") };
    }

    private void OnService_System_NotifyShutdown()
    {
        Log.Default.Warn("notified shutdown");
        OnlineManager.ShareManager().ResetServiceClient();
    }
}
