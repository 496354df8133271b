using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Server.Live;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerVIP), "PlayerVIP")]

namespace Ostrel.Server.Players;

/// <summary>Levels that paying players reach, and what each level allows.</summary>
public sealed class Vip(GameWorld world)
{
    private readonly List<VipLevel> _levels = world.Tables.Read("SelctVipLevelsPrototypes", VipLevel.Read);

    private readonly Dictionary<long, long[]> _privileges = world
        .Tables.Read(
            "SelectVipPrivilege",
            row =>
                (
                    Id: row.GetInt("id"),
                    Values: Json.Parse(row.GetString("vip_level_data")!)!.AsArray().Select(value => value!.GetValue<long>()).ToArray()
                )
        )
        .ToDictionary(privilege => privilege.Id, privilege => privilege.Values);

    public IReadOnlyList<VipLevel> Levels => _levels;

    public int LevelOf(Player player) => _levels.Count(level => level.Experience <= player.Get<PlayerVIP>().Experience);

    /// <summary>What the player's level allows of something.</summary>
    public int Privilege(Player player, VipPrivilege privilege)
    {
        long[] values = _privileges[(long)privilege];
        return (int)Math.Max(0, values[Math.Min(LevelOf(player), values.Length - 1)]);
    }

    public void AddExperience(Player player, long experience)
    {
        var vip = player.Get<PlayerVIP>();
        int before = LevelOf(player);
        vip.Experience += experience;
        if (LevelOf(player) > before)
            Marquee.TellAll(player, MarqueeType.MarqueeVip, $"{LevelOf(player)}");
        player.Info.VipExperience = vip.Experience;
        player.Push(Commands.Player.VIPChanged, vip);
    }
}

public sealed record VipLevel(int Level, long Experience, long RewardItem, long Good)
{
    internal static VipLevel Read(IRow row) =>
        new((int)row.GetInt("level"), row.GetInt("experience"), row.GetInt("reward_item_id"), row.GetInt("vip_good_id"));
}

/// <summary>Ids of the privileges that the server looks at.</summary>
public enum VipPrivilege
{
    MaxFuel = 101,
    MaxSailorGridCount = 102,
    ExpeditionTeamCount = 107,
    ReplenishSignCount = 108,
    FriendGiftItemValue = 109,
    MaxFriendCount = 110,
    SailorTransNation = 111,
    SailorResetTalent = 112,
    SailorTransfer = 113,
    SailorTalentUpgrade = 114,
    FirstWinRatio = 250,
    MaxDayPvpEnergy = 251,
}
