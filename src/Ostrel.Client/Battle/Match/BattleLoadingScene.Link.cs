using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The link to the relay, until the map is there.</remarks>
public sealed partial class BattleLoadingScene
{
    /// <summary>Runs until the map is there: from then on the battle's controller looks after the link.</summary>
    private void TryConnect()
    {
        if (BattleManager.Instance is not null)
            Unschedule(TryConnect);
        else if (_go!.Channel!.CloseAt >= OnlineManager.ServerNowTimestamp)
            HWManager.Connect(_go);
        else
            GiveUp();
    }

    /// <summary>Whoever reaches the port but not the relay would wait until the match is closed.</summary>
    private void OfferWayBack() => ReturnButton.Node.Active = BattleManager.Instance is null && !HWManager.isConnected;

    private void OnNetworkConnect(NetworkResult result)
    {
        if (BattleManager.Instance is not null || _go?.Channel is not { } channel)
            return;
        if (!result.Success)
        {
            Log.Default.Warn("The relay was not reached: " + result.Message);
            return;
        }
        ReturnButton.Node.Active = false;
        BattleManager.Mode = BattleManager.BattleMode.PVP;
        HWManager.client.JoinChannel(channel.ChannelId, OnlineManager.ShareManager().BattleData!.FieldKeyname, channel.Password ?? "", 0);
        GameUtil.RemoveUIBackgroundScene();
    }

    private void OnNetworkJoinChannel(NetworkResult result)
    {
        if (!result.Success && BattleManager.Instance is null)
            GiveUp();
    }

    private void OnService_Game_ChannelShutdown(ProtoString reason)
    {
        if (_go is not null && BattleManager.Instance is null && !HWManager.Instance.IsHoldingPackets)
            GiveUp();
    }

    private void Abandon()
    {
        UnscheduleAll();
        HWManager.Disconnect();
    }

    private void GiveUp()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        Abandon();
        GameUtil.Alarm("match_end", ReturnToPort, noCloseBg: true);
    }
}
