using Ostrel.Server.Accounts;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>What players of tests begin with, whatever the tables give new ones at the moment.</summary>
public static class TestPurse
{
    private static readonly (string Item, long Count)[] s_contents =
    [
        ("gold", 30_000),
        ("diamond", 200),
        ("battle_experience", 100),
        ("ship_seats", 5),
        ("repair_kit_2", 5),
        ("smoke_generator_2", 2),
        ("engine_boost_2", 2),
    ];

    /// <summary>The player of a device's account. A new one is made, and gets the purse.</summary>
    public static long OpenAccount(GameWorld world, string account)
    {
        bool isNew = false;
        long id = world.Get<AccountOffice>().LogIn(AccountOffice.DeviceDomain, account, () => isNew = true);
        if (isNew)
            world.Do(
                id,
                static player =>
                {
                    foreach ((string item, long count) in s_contents)
                        player.Items.Set(item, count);
                    return true;
                }
            );
        return id;
    }
}
