/*
 * Shows the sprint rank, a row of stars and the rewards, all from the state after the battle. Init
 * derives from the result which star has just changed.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Seasons;

namespace Ostrel.Client.Battle;

/// <summary>The player's rank in the sprint race, its stars with the one that this battle won or lost, and the rank's rewards.</summary>
public sealed class SprintRankItem : Component
{
    public Label Rank = null!;
    public Node Stars = null!;
    public Template Star = null!;
    public RewardShelf SprintRewardGrid = null!;

    public void Init(BattleSummarize summarize)
    {
        BattlePlayerSummarize own = summarize.Own;
        Rank.Text = own.SprintRank.ToString();
        // Of 5 stars with 3 points, a win marks star 3 as gained and a loss marks star 4 as lost.
        // A draw gives 0, which matches no star because they count from 1. An unknown rank has no
        // stars.
        int stars = SprintRankManager.SprintLevels.FirstOrDefault(rank => rank.Rank == own.SprintRank)?.Stars ?? 0,
            changed = own.Result.IsWin ? Math.Min(own.SprintPoint, stars)
            : own.Result.IsLoss ? Math.Min(own.SprintPoint + 1, stars)
            : 0;
        Stars.FillRows(
            Star,
            Enumerable.Range(1, stars),
            (star, number) =>
            {
                star.Need<TweenScale>().Enabled = number == changed;
                star.Need<Sprite>().Color = Engine.Assets.Style.Color(
                    number == changed ? (own.Result.IsWin ? "good" : "danger")
                    : number <= own.SprintPoint ? "accent"
                    : "line"
                );
            }
        );
        // Rewards without an item in the tables are left out.
        SprintRewardGrid.Show([.. own.SprintRewards.Where(static reward => ItemManager.GetItemProto(reward.Id) is not null)]);
    }
}
