/*
 * Fills one row of a rank list through SetData: the frame, medal, place and arrow first, then
 * ShowPlayer or ShowFleet by which of the two the RankRow carries, and last the score and the
 * reward. RankView calls it again when a node gets another row, so medal, flag, badge and reward
 * are switched on or off on each call.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Social;

namespace Ostrel.Client.Seasons;

/// <summary>A player or a fleet in a rank list: the place and how it has changed today, the score, and what the place pays.</summary>
public sealed class ScrollRankItem : Component
{
    private const int Podium = 3;

    public Sprite Back = null!,
        Medal = null!,
        Arrow = null!,
        Flag = null!;
    public Label Place = null!,
        Change = null!,
        Detail = null!,
        Score = null!;
    public NamePlate Name = null!;
    public Itemicon Reward = null!;
    public FleetBadge Badge = null!;

    /// <param name="showsReward">Only the whole list of a season that still runs pays.</param>
    public void SetData(RankRow row, RankList list, bool showsReward)
    {
        Back.Name = row.IsOwn ? "RowOn" : "Row";
        // Ranks 0, 1 and 2 get PlaceMedal_1 to PlaceMedal_3. The lower bound keeps out -1, which
        // stands for not being listed.
        Medal.Node.Active = row.Rank is >= 0 and < Podium;
        if (Medal.Node.Active)
            Medal.Name = $"PlaceMedal_{row.Rank + 1}";
        Place.Text = row.IsListed ? (row.Rank + 1).ToString() : "–";
        SetRankingState(row.Rise);

        if (row.Player is { } player)
            ShowPlayer(player);
        else if (row.Fleet is { } fleet)
            ShowFleet(fleet);
        Score.Text = list.Write(row.Score);
        // The first tier whose LastPlace is above the rank counts, so tiers have to be in rising
        // order. With tiers that end at 1, 3 and 10, rank 1 (the second place) gets the tier of 3,
        // and rank 10 gets nothing.
        PlayerItem? reward = showsReward ? RankReward.For(row.Rank, list.Rewards) : null;
        Reward.Node.Active = reward is not null;
        if (reward is not null)
            Reward.Show(reward);
    }

    /// <summary>
    /// A rise from rank 7 to rank 4 comes in as 3 and a fall from 4 to 7 as -3; both write "3", and
    /// the arrow and colour tell them apart.
    /// </summary>
    private void SetRankingState(long rise)
    {
        Arrow.Name =
            rise > 0 ? "RankUp"
            : rise < 0 ? "RankDown"
            : "RankNoChange";
        Change.Text = rise == 0 ? "" : Math.Abs(rise).ToString();
        Change.Color = Engine.Assets.Style.Color(rise > 0 ? "good" : "danger");
    }

    private void ShowPlayer(PlayerRanklistItem player)
    {
        (Flag.Node.Active, Badge.Node.Active) = (true, false);
        Flag.Name = player.Nation ?? "";
        Name.Show(
            player.Name ?? "",
            UserData.Instance.GetCurrentPlayerVipLevel(player.VIPExperience),
            GameDataManager.ShareManager.GetMeritLevel(player.Merit).level,
            player.PlayerId
        );
        Detail.Text = player.ExtraData is { Length: > 0 } battles ? Localized.Text("rank_battles", battles) : "";
    }

    private void ShowFleet(FleetRanklistItem fleet)
    {
        // A FleetId of 0 is a row without a fleet: it gets the text for that, and neither badge
        // nor member count.
        bool isThere = fleet.FleetId != 0;
        (Flag.Node.Active, Badge.Node.Active) = (false, isThere);
        Badge.Show(fleet.BadgeId);
        Name.Show(isThere ? fleet.Name ?? "" : Localized.Text("NoFleet"), 0, 0);
        Detail.Text = isThere ? Localized.Text("rank_members", fleet.MemberCnt, fleet.Limit) : "";
    }
}
