/*
 * Derives a player's VIP level from the experience saved in PlayerVIP, and looks up what that
 * level allows. LevelOf counts the level anew on each call, and Privilege builds on it.
 * AddExperience raises the sum, compares the levels before and after, and tells the client.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Players;
using Ostrel.Server.Battles;
using Ostrel.Server.Live;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerVIP), "PlayerVIP")]

namespace Ostrel.Server.Players;

/// <summary>Levels that paying players reach, and what each level allows.</summary>
public sealed class Vip(GameWorld world)
{
    private readonly List<VipLevel> _levels = world.Tables.Read("SelctVipLevelsPrototypes", VipLevel.Read);

    private readonly VipPrivileges _privileges = world.Tables.Load(VipPrivileges.Read);

    public IReadOnlyList<VipLevel> Levels => _levels;

    /// <summary>
    /// With levels that need 100, 300 and 1000, an experience of 300 meets two and gives level 2;
    /// below 100 it is 0.
    /// </summary>
    public int LevelOf(Player player) => _levels.Count(level => level.Experience <= player.Get<PlayerVIP>().Experience);

    /// <summary>What the player's level allows of something.</summary>
    public int Privilege(Player player, PrivilegeId privilege) => (int)_privileges.ValueAt(LevelOf(player), privilege);

    public void AddExperience(Player player, long experience)
    {
        PlayerVIP vip = player.Get<PlayerVIP>();
        // Taken before the addition, since afterwards LevelOf already sees the new sum.
        int before = LevelOf(player);
        vip.Experience += experience;
        if (LevelOf(player) > before)
        {
            Marquee.TellAll(player, MarqueeType.MarqueeVip, $"{LevelOf(player)}");
            // Both hold more from now on, of which the client must hear.
            world.Get<FuelTank>().Add(player, 0);
            world.Get<BattleDay>().AddEnergy(player, 0);
        }
        // Info holds a second copy of the sum, which room entries show, so it must follow each
        // change.
        player.Info.VipExperience = vip.Experience;
        player.Push(Commands.Player.VIPChanged, vip);
    }
}

public sealed record VipLevel(int Level, long Experience, long RewardItem, long Good)
{
    internal static VipLevel Read(IRow row) =>
        new((int)row.GetInt("level"), row.GetInt("experience"), row.GetInt("reward_item_id"), row.GetInt("vip_good_id"));
}
