using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Ui;

/// <summary>Rewards in rows. Those that would not fit are all a little smaller.</summary>
public sealed class RewardShelf : Component
{
    /// <summary>Seconds between two that come up.</summary>
    private const float Pace = 0.12f;

    /// <summary>A <see cref="RewardView"/>.</summary>
    public Template Cell = null!;
    public int MostInRow = 8;

    public void Show(IReadOnlyList<PlayerItem> rewards, float delay = 0)
    {
        Node.FillRows(Cell, rewards.Index(), (cell, reward) => cell.Get<RewardView>()!.Show(reward.Item, delay + (reward.Index * Pace)));

        int rows = 1 + ((rewards.Count - 1) / MostInRow);
        Table table = Node.Need<Table>();
        table.Columns = Math.Max(1, (rewards.Count + rows - 1) / rows);
        table.Arrange();
        Shrink shrink = Node.GetOrAdd<Shrink>();
        shrink.Scale = 1;
        Node.Need<Widget>().PlaceByAnchors();
        Vector2 fit = Node.Need<Widget>().Size / Vector2.Max(table.Extent.Size, Vector2.One);
        shrink.Scale = Math.Min(1, Math.Min(fit.X, fit.Y));
    }
}
