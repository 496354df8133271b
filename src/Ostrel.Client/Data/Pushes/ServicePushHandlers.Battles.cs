using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>
/// Battles that the server starts. It repeats the start until it is acknowledged.
/// </remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Game_Go(GameGo go) =>
        OnlineManager.ServiceConnection.RequestAsync(Commands.Game.AckGo, go.Channel?.ChannelId ?? 0);

    private void OnService_Game_Update(GameUpdate update) { }

    private void OnService_Game_MatchStatistics(BattleMatchStatistics statistics) { }
}
