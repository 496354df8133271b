/*
 * Shows a sailor's talent in one of three forms: still to be woken, able to rise, or at its top
 * level. Show reads the present and the next talent level, switches the parts of the page by them,
 * and leaves the rest to ShowWaking or ShowRaising. Those fill the needs and the price, and the
 * button handlers check the purse through that same price label before they call SailorManager.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <summary>The talent page: wakes a sailor's talent, or raises it.</summary>
public sealed class SailorSkill : Component
{
    private PlayerSailor _sailor = null!;

    public SailorSkillItem Skill = null!,
        NextSkill = null!;
    public Node Awakening = null!,
        Odds = null!,
        Needs = null!,
        TopLevel = null!;
    public Template Chance = null!,
        Need = null!;
    public Label Warning = null!;
    public PriceLabel Price = null!;
    public Button Awake = null!,
        Upgrade = null!,
        ChangeTalent = null!;

    private static SailorManager Crew => SailorManager.Instance;

    /// <summary>
    /// The text of a need and whether it is met, in the form that NeedRow.Fill takes for each row.
    /// </summary>
    private (string, bool) ProficiencyNeed =>
        (
            Localized.Text(
                "crew_need_proficiency",
                CrewTexts.Number(Crew.GetSailorProficiency(_sailor)),
                CrewTexts.Number(_sailor.Proficiency)
            ),
            _sailor.Proficiency >= Crew.GetSailorProficiency(_sailor)
        );

    public void Show(PlayerSailor sailor)
    {
        _sailor = sailor;
        SailorTalentLevel? now = sailor.TalentLevel(),
            next = sailor.TalentLevel(ahead: 1);
        // A missing next level means the top only if there is a talent at all; without one the
        // sailor is still to be woken.
        bool isComplete = now is not null && next is null;
        Skill.Node.Active = ChangeTalent.Node.Active = now is not null;
        NextSkill.Node.Active = Upgrade.Node.Active = now is not null && !isComplete;
        Awakening.Active = Awake.Node.Active = now is null;
        Needs.Active = Warning.Node.Active = Price.Node.Parent!.Active = !isComplete;
        TopLevel.Active = isComplete;
        if (now is null)
        {
            ShowWaking();
            return;
        }
        Skill.SetData(now, Localized.Text("crew_now"));
        if (next is not null)
            ShowRaising(now, next);
    }

    /// <summary>
    /// The rank is held against the quality of the sailor's present job: quality 3 meets rank 3 but
    /// not rank 4.
    /// </summary>
    private (string, bool) RankNeed(int rank) =>
        (Localized.Text("crew_need_rank", rank, _sailor.Job().Quality), _sailor.Job().Quality >= rank);

    private void ShowWaking()
    {
        int level = PlayerSailorExtension.Level(_sailor),
            needed = SailorManager.Careers.WakeLevel;
        NeedRow.Fill(
            Needs,
            Need,
            (Localized.Text("crew_need_level", needed, level), level >= needed),
            RankNeed(SailorCareers.FirstJobQuality),
            ProficiencyNeed
        );
        SailorSkillItem.ShowOdds(Odds, Chance, _sailor);
        Warning.Key = "crew_wake_uses";
        Price.Show(SailorManager.Prices.Wake(_sailor));
        // The need rows only inform. The button follows SailorManager's own check, so a new
        // condition has to be added to both.
        Awake.CanPress = Crew.IsSailorAwake(_sailor);
    }

    private void ShowRaising(SailorTalentLevel now, SailorTalentLevel next)
    {
        NextSkill.SetData(next, Localized.Text("crew_next"));
        NeedRow.Fill(Needs, Need, RankNeed(now.UpgradeRequiredQuality), ProficiencyNeed);
        Warning.Key = "crew_raise_uses";
        // Waking shows a fixed price, but this one depends on the offers, so the label gets a
        // function to work it out.
        Price.Show(offers => SailorManager.Prices.ImproveTalent(_sailor, now, offers));
        Upgrade.CanPress = Crew.CanImproveTalent(_sailor);
    }

    private void OnBtnAwake()
    {
        // Held in a local, so that the answer applies to the sailor who was asked about even if
        // the page has moved on.
        PlayerSailor sailor = _sailor;
        if (Price.CheckPurse())
            GameUtil.Alert(Localized.Text("crew_wake_ask", SailorManager.Prices.Wake(sailor).Describe()), () => Crew.TalentWake(sailor));
    }

    private void OnBtnSkillUp()
    {
        // No question is asked here, and the amount sent is the one that the price label holds.
        if (Price.CheckPurse())
            Crew.TalentUpgrade(_sailor, Price.Amount);
    }

    private void OnBtnTalentReset() => SailorTalentResetPanel.Show(_sailor);
}
