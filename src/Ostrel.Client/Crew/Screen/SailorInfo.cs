/*
 * Fills the first page about a sailor and leads on to training, practice, appointment and nation.
 * Show stores the sailor and redraws everything from him, and the button handlers later act on
 * that stored sailor. The exception is appointing, which is handed to SailorPanel and works on the
 * sailor selected there.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>The first page about a sailor: his level, his proficiency, and what he does for a ship.</summary>
public sealed class SailorInfo : Component
{
    private PlayerSailor _sailor = null!;

    public SailorProperty Level = null!,
        Proficiency = null!;
    public NeedRow Readiness = null!;
    public Label Job = null!,
        Health = null!,
        PracticeText = null!;
    public Node Properties = null!,
        NoSkill = null!,
        SkillTip = null!,
        Appoint = null!,
        Relieve = null!;
    public Template Property = null!;
    public SailorSkillItem Skill = null!;
    public Button Train = null!;

    /// <summary>
    /// Decides both the text of the practice button and where OnBtnPractice leads, so the two stay
    /// in step.
    /// </summary>
    private bool IsPractised => _sailor.Proficiency >= SailorManager.Instance.GetSailorProficiency(_sailor);

    public void Show(PlayerSailor sailor)
    {
        _sailor = sailor;
        Level.ShowLevel(sailor);
        Proficiency.ShowProficiency(sailor);
        Train.Node.Active = !sailor.SeasonPassExclusive;
        PracticeText.Key =
            !IsPractised ? "Sailor_UpExp"
            : sailor.HasTalent ? "Sailor_UPSkill"
            : "Sailor_AwakeSkill";
        (Appoint.Active, Relieve.Active) = (!sailor.HasStation, sailor.HasStation);
        // One answer serves twice: it words the readiness row and colours the skills below, "good"
        // when they count and "soft" when they do not.
        bool counts = SailorManager.Rules.IsProficient(sailor);
        Readiness.Show(Localized.Text(counts ? "crew_ready" : "crew_not_ready", CrewTexts.Number(sailor.ProficiencyToServe())), counts);
        Job.Text = sailor.Job().Stations();
        // If the level has no row, nothing is written after the slash.
        Health.Text = $"{sailor.Formation} / {SailorManager.Careers.LevelRow(PlayerSailorExtension.Level(sailor))?.MaxFormationNumber}";
        Properties.FillRows(
            Property,
            sailor.Skills(),
            (row, skill) =>
                row.Need<PropertyItem>()
                    .SetData(
                        skill,
                        skill.Growth != 0 ? Localized.Text("crew_per_level", CrewTexts.Percent(skill.Growth)) : "",
                        counts ? "good" : "soft"
                    ),
            NoSkill
        );
        SailorTalentLevel? talent = sailor.TalentLevel();
        Skill.Node.Active = talent is not null;
        SkillTip.Active = talent is null;
        if (talent is not null)
            Skill.SetData(talent);
    }

    private void OnBtnManoeuvre()
    {
        // A sailor without room to learn gets one of two messages: the first if his job can still
        // rise to another, the second if it has no further job.
        if (SailorManager.Careers.RoomToLearn(_sailor) > 0)
            SailorManoeuvre.Show(_sailor);
        else
            GameUtil.Infor(_sailor.Job().TransferSailorIds.Count > 0 ? "SailorCurrentMaxExpTips" : "SailorMaxExpTips");
    }

    private void OnBtnPractice()
    {
        // Once the proficiency is reached there is nothing left to practise for, so the button
        // leads to the talent tab instead.
        if (IsPractised)
            SailorPanel.Instance!.ShowTalentTab();
        else
            SailorPractice.Show(_sailor);
    }

    private void OnBtnAppoint() => SailorPanel.Instance!.OnBtnAppoint();

    private void OnBtnNation() => SailorNationPanel.Show(_sailor);
}
