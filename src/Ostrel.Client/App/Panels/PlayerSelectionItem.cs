/*
 * Paints one role for RoleList and remembers its id, by which clicks and frames work. SetData
 * leaves the frame as it was, so RoleList.Fill marks the rows after filling them.
 */
using Keel;
using Ostrel.Client.Data;

namespace Ostrel.Client.App;

/// <summary>A role's row: name, server, rank and VIP level.</summary>
public sealed class PlayerSelectionItem : Component
{
    private const long HighestVipShown = 999;

    public Label PlayerNameLabel = null!;
    public Label ServernameLabel = null!;
    public Label RankLabel = null!;
    public Sprite VipBg = null!;
    public Label VipLabel = null!;
    public Node Frame = null!;

    private long _id;

    public void SetData(PlayerServerItemData data)
    {
        (_id, PlayerNameLabel.Text, ServernameLabel.Text) = (data.Id, data.Name, data.Sever);
        RankLabel.Text = GameUtil.Text("UserRankLevel", GameDataManager.ShareManager.GetCurrentRank(data.Exp).Level);
        long vip = UserData.Instance.GetCurrentPlayerVipLevel(data.VipExp);
        PlayerNameLabel.Color = Engine.Assets.Style.Color(vip > 0 ? "premium" : "text");
        VipBg.Name = vip > 0 ? "0vipBG1" : "VIPBg";
        // Only the text is capped: level 1200 reads "VIP 999", and level 0 plain "VIP" in the dim
        // colour.
        VipLabel.Text = vip > 0 ? $"VIP {Math.Min(vip, HighestVipShown)}" : "VIP";
        VipLabel.Color = Engine.Assets.Style.Color(vip > 0 ? "onAccent" : "dim");
    }

    public void RefreshFrame(long curId) => Frame.Active = curId == _id;

    /// <summary>
    /// Goes through the list, which refreshes its other rows too, so the earlier choice loses its
    /// frame.
    /// </summary>
    private void OnButtonClick() => Node.GetAbove<RoleList>()!.RefreshSelectedPlayer(_id);
}
