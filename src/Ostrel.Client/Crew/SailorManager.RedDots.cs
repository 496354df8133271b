using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <remarks>This part finds the sailors who are ready for more.</remarks>
public sealed partial class SailorManager
{
    private const int FirstTitle = 1;

    private static SailorSkillManager Rules => GameTables.Rules.Sailors;

    /// <summary>The sailor can take another job, or his talent can be woken or raised.</summary>
    public bool CheckSailorRedDot(PlayerSailor sailor) => RedDotToChangeJob(sailor) || RedDotToSkill(sailor);

    public bool RedDotToChangeJob(PlayerSailor sailor) =>
        Rules.Templates.TryGetValue(sailor.SailorTitleId, out var title)
        && title.TransferSailorIds.Count > 0
        && PlayerSailorExtension.Level(sailor) >= title.TransferLevel
        && UserData.Instance.GetItem(title.TransferCostItemId) >= title.TransferCostItemCount;

    public bool RedDotToSkill(PlayerSailor sailor)
    {
        if (!Rules.Templates.TryGetValue(sailor.SailorTitleId, out var title) || !Rules.Templates.TryGetValue(FirstTitle, out var first))
            return false;
        bool hasPractice = sailor.Proficiency >= GetSailorProficiency(sailor);
        if (sailor.Talent is not { Id: not 0 } talent)
            return hasPractice && PlayerSailorExtension.Level(sailor) >= first.TransferLevel && first.Quality < title.Quality;

        if (!hasPractice || LevelOf(talent) is not { } level || LevelOf(talent, talent.Level + 1) is null)
            return false;
        return title.Quality >= level.UpgradeRequiredQuality
            && level.UpgradeRequiredItems.FirstOrDefault() is { } cost
            && UserData.Instance.GetItem(cost.Id) >= cost.Value;
    }

    /// <summary>The practice that the sailor's talent asks for next.</summary>
    public int GetSailorProficiency(PlayerSailor sailor) =>
        sailor.Talent is { Id: not 0 } talent && LevelOf(talent) is { } level
            ? sailor.SeasonPassExclusive
                ? level.SeasonPassProficiency
                : level.UpgradeRequiredProficiency
            : Rules.TalentWakeProficiency;

    private static SailorTalentLevel? LevelOf(SailorTalent talent) => LevelOf(talent, talent.Level);

    private static SailorTalentLevel? LevelOf(SailorTalent talent, int level) =>
        Rules.Talents.GetValueOrDefault(talent.Id)?.Levels.FirstOrDefault(known => known.Level == level);
}
