using Ostrel.Server.World;

namespace Ostrel.Server.Tasks;

/// <summary>An office that counts what players do. Implementing it is enough to be found.</summary>
public interface IGoalCounter
{
    /// <param name="isTotal">The amount is the player's total, not an increment.</param>
    void Count(Player player, GoalKind goal, long amount, bool isTotal);
}
