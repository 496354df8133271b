/*
 * Progress is one record per achievement, made on demand by RecordOf and stored with the player.
 * It grows in two ways: Count adds deeds as they are reported, while Owned works out a standing
 * from the player's present ships. Reward goes through Read first, so that the standing is up to
 * date and a record exists before a level is judged and paid.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Store;
using Ostrel.Server.World;
using static Orvanta.Common.proto.ReceiveAchievementRewardResponse;

[assembly: MessageSavedAs(typeof(PlayerAchievements), "PlayerAchievements")]

namespace Ostrel.Server.Tasks;

/// <summary>Keeps how far players have come with each achievement.</summary>
public sealed class AchievementOffice(GameWorld world) : IGoalCounter
{
    /// <summary>
    /// Maps achievement keys to the deed whose amounts add up for them. Keys that Owned handles,
    /// such as "fleet", are absent here, because their value is looked up and not summed.
    /// </summary>
    private static readonly Dictionary<string, GoalKind> s_counted = new()
    {
        ["battles"] = GoalKind.Battle,
        ["victories"] = GoalKind.Victory,
        ["sunk"] = GoalKind.ShipSunk,
        ["damage"] = GoalKind.Damage,
        ["torpedoes"] = GoalKind.TorpedoHit,
        ["crew"] = GoalKind.SailorRecruited,
        ["accessories"] = GoalKind.AccessoryFitted,
        ["campaign"] = GoalKind.CampaignBattle,
        ["ladder"] = GoalKind.LadderBattle,
        ["crates"] = GoalKind.CrateOpened,
        ["expeditions"] = GoalKind.Expedition,
        ["refits"] = GoalKind.ComponentResearched,
        ["classroom"] = GoalKind.BookUsed,
    };

    /// <summary>
    /// Read once when the office is built, so later changes to the table are not noticed.
    /// </summary>
    private readonly List<(long Id, string Key)> _achievements = world.Tables.Read(
        "SelectAchievementKeys",
        row => (row.GetInt("id"), row.GetString("keyname")!)
    );

    /// <summary>One record for every achievement there is.</summary>
    public PlayerAchievements Read(Player player)
    {
        PlayerAchievements record = player.Get<PlayerAchievements>();
        foreach ((long id, string key) in _achievements)
        {
            // RecordOf may add to the very list that is returned, so this relies on Get handing
            // out the same object each time.
            PlayerAchievement achievement = RecordOf(player, id);
            // The maximum keeps progress from falling: with 5 ships counted and 3 left, "fleet"
            // stays at 5. For keys that Owned doesn't know it gives 0, which changes nothing.
            achievement.CurrentVal = Math.Max(achievement.CurrentVal, Owned(player, key));
        }
        return record;
    }

    public void Count(Player player, GoalKind goal, long amount, bool isTotal)
    {
        // A total can't be added to a running sum: reported as 10 and then as 12, it would count
        // as 22.
        if (isTotal)
            return;
        foreach ((long id, string key) in _achievements)
        {
            PlayerAchievement achievement = RecordOf(player, id);
            long before = achievement.CurrentVal;
            if (s_counted.TryGetValue(key, out GoalKind counted) && counted == goal)
                achievement.CurrentVal += amount;
            else if (goal == GoalKind.ShipGained)
                achievement.CurrentVal = Math.Max(before, Owned(player, key));
            // Only achievements whose value moved are reported to the player, each with its new
            // value and not the increment.
            if (achievement.CurrentVal != before)
                player.Collect(
                    Commands.Player.AchievementsChanged,
                    change => change.AchievementSteps.Add(new AchievementStep { AchievementId = id, CurrentVal = achievement.CurrentVal })
                );
        }
    }

    /// <summary>Pays for the lowest level that is reached and not paid yet.</summary>
    public ReceiveAchievementRewardResponse Reward(Player player, long id)
    {
        if (
            !world.Tables.Catalogue.Achievements.TryGetValue(id, out AchievesClassItem? achievement)
            || achievement.minrank > player.Items["rank"]
        )
            throw new Refusal(nameof(ReceiveAchievementRewardError.AchievementInvalid));
        List<PlayerAchievement> records = Read(player).Achievements;
        PlayerAchievement record = records.First(held => held.Id == id);
        // Find takes the first match in list order, so the levels must be listed in ascending
        // order. With RewardedLevel 1 and levels 1, 2 and 3 it picks 2, even if the value is
        // enough for 3; that one takes another call.
        AchievesReward? next = achievement.list.Find(level => level.level > record.RewardedLevel);
        bool isOpen =
            next is not null
            && next.target_val <= record.CurrentVal
            && (
                achievement.pre_achievement_id == 0
                || records.First(held => held.Id == achievement.pre_achievement_id).RewardedLevel >= next.pre_achievement_level
            );
        // An earlier achievement has to be paid up to the required level, not merely reached. An
        // id of 0 stands for no such condition.
        if (!isOpen)
            throw new Refusal(nameof(ReceiveAchievementRewardError.NothingReward));
        record.RewardedLevel = next!.level;
        world.Grants.Give(player, next.dic.Values, ItemChangedReason.ReasonAchievementReward);
        return new ReceiveAchievementRewardResponse { AchievementId = id, RewardedLevel = next.level };
    }

    private static PlayerAchievement RecordOf(Player player, long id)
    {
        // Adds a record with progress 0 when there is none, so even a lookup can change what the
        // player has stored.
        List<PlayerAchievement> records = player.Get<PlayerAchievements>().Achievements;
        if (records.Find(held => held.Id == id) is not { } achievement)
            records.Add(achievement = new PlayerAchievement { Id = id });
        return achievement;
    }

    /// <summary>For achievements that look at what the player has rather than at what he did.</summary>
    private long Owned(Player player, string key)
    {
        ItemCatalogue catalogue = world.Tables.Catalogue;
        // The filter must come before the lookup, which would throw for a ship that the catalogue
        // lacks. The query is lazy and doesn't run for keys that fall through to 0.
        IEnumerable<ShipProto> ships = player
            .Ships.Where(ship => ship.Status == ShipStatus.Normal && catalogue.ShipsById.ContainsKey(ship.PiShipId))
            .Select(ship => catalogue.ShipsById[ship.PiShipId]);
        // DefaultIfEmpty makes "grade" 0 for a player without ships, where Max alone would throw.
        return key switch
        {
            "fleet" => ships.Count(),
            "grade" => ships.Select(ship => ship.Stars).DefaultIfEmpty().Max(),
            "collector" => ships.Select(ship => ship.NationId).Distinct().Count(),
            _ => 0,
        };
    }
}
