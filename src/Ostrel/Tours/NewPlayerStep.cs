using Ostrel.Client.Online;
using Ostrel.Server.Accounts;
using Ostrel.Server.Captains;
using Ostrel.Server.World;

namespace Ostrel.Tours;

/// <summary>The tour step "graduate".</summary>
internal static class NewPlayerStep
{
    /// <summary>
    /// Before the first login: this machine's player has all lessons and guides behind him, and finds all computer captains.
    /// </summary>
    public static void Graduate(GameWorld world)
    {
        world.Get<ComputerCaptains>().Ready.Wait();
        long id = world.Get<AccountOffice>().LogIn(AccountOffice.DeviceDomain, DeviceLogin.GetUUID(), mayCreate: static () => true);
        world.Do(
            id,
            static player =>
            {
                if (player.Items["newbie_step"] == 0)
                    player.Items.Set("newbie_step", long.MaxValue);
                return true;
            }
        );
    }
}
