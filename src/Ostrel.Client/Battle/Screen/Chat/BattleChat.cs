using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Social;

namespace Ostrel.Client.Battle;

/// <summary>The quick chat of a match, for players who queued together. What both write shows in the kill feed.</summary>
public sealed class BattleChat : Component
{
    public QuickPanel Panel = null!;

    protected override void OnCreated()
    {
        long me = BattleManager.Current.LocalPlayerId;
        List<BattlePlayer> players = OnlineManager.ShareManager().BattleData?.GameGo?.MatchedPlayers ?? [];
        if (BattleManager.Mode == BattleManager.BattleMode.PVP && players.Find(player => player.Id == me) is { TeamNumber: not 0 } own)
            // A computer captain reads nothing, and sails under the id of a robot.
            Panel.TeamMateId = players
                .Find(p => p != own && p.Id > 0 && p.TeamNumber == own.TeamNumber && p.Seat?.Alliance == own.Seat?.Alliance)
                ?.Id;
        Node.Active = Panel.TeamMateId is not null;
        this.Observe(FriendManager.MessageAdded, news => Show((FriendManager.Message)news[0]!));
    }

    private void Show(FriendManager.Message line)
    {
        if (line.Partner == Panel.TeamMateId)
            BattleTipsManager.Instance?.KillFeed.Add(FriendManager.Instance.Show(line).Brief, Color.White, "icon-chat");
    }

    private void OnClicked() => Panel.ShowOrHidePanel(!Panel.Menu.Active);
}
