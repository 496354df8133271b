/*
 * Fills one row of the role list from a role's data, with rank and VIP level worked out from
 * experience points, and keeps the role's id so that clicks and the selection frame can be matched
 * to it.
 */
using Keel;

namespace Ostrel.Client.App;

/// <summary>A role's row: name, server, rank and VIP level.</summary>
public sealed class PlayerSelectionItem : Component
{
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
        RankLabel.Text = Localized.Text("UserRankLevel", GameDataManager.ShareManager.GetCurrentRank(data.Exp).Level);
        long vip = UserData.Instance.GetCurrentPlayerVipLevel(data.VipExp);
        VipBadge.Show(vip, VipBg, VipLabel, PlayerNameLabel);
    }

    public void RefreshFrame(long curId) => Frame.Active = curId == _id;

    /// <summary>
    /// The row doesn't light its own frame; it reports its id to the RoleList, which must be above
    /// it in the tree.
    /// </summary>
    private void OnButtonClick() => Node.GetAbove<RoleList>()!.RefreshSelectedPlayer(_id);
}
