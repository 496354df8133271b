using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>Shows one reward.</summary>
public abstract class RewardView : Component
{
    /// <summary>What springs up.</summary>
    public TweenScale Body = null!;

    /// <param name="delay">Seconds until it comes up.</param>
    public void Show(PlayerItem reward, float delay = 0)
    {
        Fill(reward);
        Body.Delay = delay;
        Body.Rewind();
    }

    protected abstract void Fill(PlayerItem reward);
}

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
        Node.DestroyChildren();
        for (int i = 0; i < rewards.Count; i++)
            Cell.Spawn(Node).Get<RewardView>()!.Show(rewards[i], delay + (i * Pace));

        int rows = 1 + ((rewards.Count - 1) / MostInRow);
        var table = Node.Need<Table>();
        table.Columns = Math.Max(1, (rewards.Count + rows - 1) / rows);
        table.Arrange();
        Vector2 fit = Node.Need<Widget>().Size / Vector2.Max(table.Extent.Size, Vector2.One);
        Node.LocalScale = new Vector3(new Vector2(Math.Min(1, Math.Min(fit.X, fit.Y))), 1);
    }
}
