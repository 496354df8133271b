using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <remarks>This part finds the sailors who are ready for more.</remarks>
public sealed partial class SailorManager
{
    /// <summary>The sailor can take another job, or his talent can be woken or raised.</summary>
    public bool CheckSailorRedDot(PlayerSailor sailor) => RedDotToChangeJob(sailor) || RedDotToSkill(sailor);

    public bool RedDotToChangeJob(PlayerSailor sailor) =>
        !sailor.SeasonPassExclusive
        && Rules.Templates.TryGetValue(sailor.SailorTitleId, out SailorTemplate? job)
        && job.TransferSailorIds.Count > 0
        && PlayerSailorExtension.Level(sailor) >= job.TransferLevel
        && IsAllowedToday(PrivilegeId.SailorTransfer)
        && CanPay(Prices.ChangeJob(sailor, Offers));

    public bool RedDotToSkill(PlayerSailor sailor) =>
        Rules.Templates.ContainsKey(sailor.SailorTitleId)
        && (
            sailor.HasTalent
                ? CanImproveTalent(sailor)
                    && IsAllowedToday(PrivilegeId.SailorTalentUpgrade)
                    && CanPay(Prices.ImproveTalent(sailor, sailor.TalentLevel()!, Offers))
                : IsSailorAwake(sailor)
        );

    /// <summary>Level, job and proficiency are enough for a talent to wake.</summary>
    public bool IsSailorAwake(PlayerSailor sailor) =>
        sailor.Proficiency >= GetSailorProficiency(sailor)
        && PlayerSailorExtension.Level(sailor) >= Careers.WakeLevel
        && sailor.Job().Quality >= SailorCareers.FirstJobQuality;

    /// <summary>The talent has a next level, and job and proficiency are enough for it.</summary>
    public bool CanImproveTalent(PlayerSailor sailor) =>
        sailor.TalentLevel(ahead: 1) is not null && sailor.Proficiency >= GetSailorProficiency(sailor) && CheckSailorQuality(sailor);

    /// <summary>The job is good enough for the talent's next level.</summary>
    public bool CheckSailorQuality(PlayerSailor sailor) => sailor.Job().Quality >= sailor.TalentLevel()?.UpgradeRequiredQuality;

    /// <summary>The proficiency that the sailor's talent asks for next.</summary>
    public int GetSailorProficiency(PlayerSailor sailor) => Rules.GetMaxProficiency(sailor);

    /// <summary>The station on which the crew screen opens: the first empty one, else the first whose sailor is ready for more.</summary>
    public int GetCurShipRedDotIndex() =>
        Enumerable
            .Range(0, ShipType.SailorStaions.Count)
            .OrderBy(position =>
                SailorAt(position) is not { } sailor ? 0
                : CheckSailorRedDot(sailor) ? 1
                : 2
            )
            .FirstOrDefault();

    /// <summary>The player's VIP level allows one more of these lessons.</summary>
    private static bool IsAllowedToday(PrivilegeId lesson) =>
        UserData.Instance.SailorLessons is not { } today
        || today.EndsAt <= OnlineManager.ServerNowTimestamp
        || (today.Given.Find(given => given.PrivilegeId == (int)lesson)?.Count ?? 0) < VipManager.GetPrivilegeValue(lesson);

    private static bool CanPay(PlayerItem price) => UserData.Instance.GetItem(price.Id) >= price.Value;
}
