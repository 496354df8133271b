/*
 * Paints one level of a pass by the state that SeasonTicketPanel got from
 * SeasonPassStatus.StateOf. Each of the four states lights its own mask, and a press runs the
 * panel's collect action.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Seasons;

/// <summary>A level of a season pass: what it pays, and whether that can be collected.</summary>
public sealed class SeasonTicketRewardItem : Component
{
    public Label LevelLable = null!;
    public RewardShelf Rewards = null!;
    public Node HasRewardMask = null!,
        LockPaidRewardMask = null!,
        CanRewardMask = null!,
        LevelLimitMask = null!;

    public void SetData(SeasonPassRewardProto level, PassLevelState state, Action collect)
    {
        LevelLable.Text = level.Level.ToString();
        Rewards.Show(state == PassLevelState.Collected ? level.Rewards : Replacement.MarkReplaced(level.Rewards));
        Button button = Node.Need<Button>();
        // The collect action is attached below in every state; CanPress is what limits the press
        // to a level that is reached.
        CanRewardMask.Active = button.CanPress = state == PassLevelState.Reached;
        HasRewardMask.Active = state == PassLevelState.Collected;
        LevelLimitMask.Active = state == PassLevelState.Ahead;
        LockPaidRewardMask.Active = state == PassLevelState.Locked;
        Rewards.Node.Need<Widget>().Alpha = state == PassLevelState.Collected ? 0.45f : 1;
        button.Clicked.Set(collect);
    }
}
