using Ostrel.Server.World;

namespace Ostrel.Server.Mail;

/// <summary>An office whose rewards can be collected for a time only. Implementing it is enough to be found.</summary>
public interface IExpiringRewards
{
    /// <summary>Ends what is over, and passes what the player earned there on to <see cref="PostOffice.SendUncollected"/>.</summary>
    void Expire(Player player);
}
