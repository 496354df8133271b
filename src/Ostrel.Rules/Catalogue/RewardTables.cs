/*
 * Fills a catalogue's achievements, accessory details, season passes and box rewards from named
 * sets of rows. Accessory rows attach to items and properties that the catalogue already holds, so
 * those must be loaded before Read runs. Unreadable season pass data is logged and leaves fewer
 * passes or passes without levels, whereas an exception from the other tables reaches the caller.
 */
using System.Text.Json;
using Orvanta.Common.Battle;

namespace Ostrel.Rules.Catalogue;

/// <summary>Reads achievements, accessories' values, season passes and the rewards of boxes.</summary>
internal static class RewardTables
{
    public static void Read(TableSource rows, ItemCatalogue catalogue)
    {
        catalogue.Achievements = rows("GetAllAchievement").Select(AchievesClassItem.Read).ToDictionary(achievement => achievement.Id);
        // A level whose achievement is unknown is dropped without a log entry.
        foreach (AchievesReward level in rows("GetLevelAchievementItem").Select(row => new AchievesReward(catalogue, row)))
            catalogue.Achievements.GetValueOrDefault(level.achievement_id)?.list.Add(level);
        ReadAccessories(rows, catalogue);
        catalogue.SeasonPasses = ReadSeasonPasses(rows);
        catalogue.AccumulateRewards = rows("SelectPackageAccumulateRewards")
            .Select(PackageAccumulateReward.Read)
            .ToLookup(reward => reward.Id);
    }

    private static void ReadAccessories(TableSource rows, ItemCatalogue catalogue)
    {
        foreach (AccessoryEquipInfo info in rows("SelecAccessoryEquipInfo").Select(AccessoryEquipInfo.Read))
            (catalogue.Items.GetValueOrDefault(info.AccessoryId) as Accessory)?.EquipInfos.Add(info);
        foreach (IRow row in rows("SelectAccessoryProperties"))
        {
            // An unknown accessory only costs its row, but an unknown property throws a
            // FormatException from Get.
            long id = row.GetInt("AccessoryProtoId");
            if (catalogue.Items.GetValueOrDefault(id) is Accessory accessory)
                accessory.Properties.Add(AccessoryProperty.Read(row, catalogue.Properties.Get(row.GetInt("PropertyId"))));
            else
                Log.Default.WarnFormat("no accessory {0}", id);
        }
    }

    /// <summary>The game can be played without a pass that cannot be read.</summary>
    private static List<SeasonPassProto> ReadSeasonPasses(TableSource rows)
    {
        var passes = new List<SeasonPassProto>();
        try
        {
            // Rows are added one by one, so passes read before a bad row stay, with empty Levels.
            passes.AddRange(rows("SelectSeasonPass").Select(SeasonPassProto.Read));
            ILookup<long, SeasonPassRewardProto> levels = rows("SelectSeasonPassRewards")
                .Select(SeasonPassRewardProto.Read)
                .ToLookup(level => level.SeasonPassID);
            // Levels join on the pass's item id, not its ID. They keep row order, and LevelAt
            // indexes them by count, so the rows must come with rising LevelUp.
            passes.ForEach(pass => pass.Levels = [.. levels[pass.SeasonPassItemID]]);
        }
        catch (Exception error) when (error is FormatException or JsonException or InvalidOperationException)
        {
            Log.Default.ErrorFormat("加载季票配置奖励出错{0}", error.Message);
        }
        return passes;
    }
}
