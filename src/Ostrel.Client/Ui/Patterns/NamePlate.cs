using Keel;
using Orvanta.Common.proto;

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
            GameDataManager.ShareManager.GetMeritLevel(player.Merit).level
        );

    /// <param name="league">The merit level; 0 shows no badge.</param>
    public void Show(string name, long vipLevel, long league)
    {
        Name.Text = name;
        if (!IsOn(SystemSwitchKey.ShowVip))
            vipLevel = 0;
        League.Node.Active = league > 0 && IsOn(SystemSwitchKey.Rangking);
        if (League.Node.Active)
            GameUtil.SetPlayerRankSprite(League, league);
        VipPlate.Node.Active = vipLevel > 0 || AlwaysShowsBadges;
        VipBadge.Show(vipLevel, VipPlate, Vip, Name);
    }

    private bool IsOn(SystemSwitchKey badge) => AlwaysShowsBadges || SwitchManager.Instance.IsSwitchOpen(badge);
}
