using Ostrel.Server.World;

namespace Ostrel.Server.Tasks;

/// <summary>An office that is notified of what players do. Implementing it is enough to be found.</summary>
public interface IDeedCounter
{
    /// <param name="isTotal">The amount is the player's total, not an increment.</param>
    void Count(Player player, Deed deed, long amount, bool isTotal);
}
