using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Players;

namespace Ostrel.Client.Ui;

/// <summary>A player's name between the badges of league and VIP level.</summary>
public sealed class NamePlate : Component
{
    public Sprite League = null!;
    public Label Name = null!;
    public Sprite VipPlate = null!;
    public Label Vip = null!;

    /// <summary>Shows both badges even where the server switched them off, and a grey plate for VIP level 0.</summary>
    public bool AlwaysShowsBadges;

    public void Show(PlayerInfo player) =>
        Show(
            player.Name ?? "",
            UserData.Instance.GetCurrentPlayerVipLevel(player.VipExperience),
            GameDataManager.ShareManager.GetMeritLevel(player.Merit).level,
            player.Id
        );

    public void Show(TeamPlayerInfo player) =>
        Show(
            player.Name ?? "",
            UserData.Instance.GetCurrentPlayerVipLevel(player.VIPExperience),
            GameDataManager.ShareManager.GetMeritLevel(player.Merit).level,
            player.Id
        );

    /// <param name="league">The merit level; 0 shows no badge.</param>
    /// <param name="playerId">Marks computer captains as such.</param>
    public void Show(string name, long vipLevel, long league, long playerId = 0)
    {
        Name.Text = name;
        if (!IsOn(SystemSwitchKey.ShowVip))
            vipLevel = 0;
        League.Node.Active = league > 0 && IsOn(SystemSwitchKey.Rangking);
        if (League.Node.Active)
            GameUtil.SetPlayerRankSprite(League, league);
        bool isComputer = CaptainIds.IsComputer(playerId);
        VipPlate.Node.Active = vipLevel > 0 || AlwaysShowsBadges || isComputer;
        VipBadge.Show(vipLevel, VipPlate, Vip, Name);
        if (isComputer)
            VipBadge.ShowComputer(VipPlate, Vip);
    }

    private bool IsOn(SystemSwitchKey badge) => AlwaysShowsBadges || SwitchManager.Instance.IsSwitchOpen(badge);
}
