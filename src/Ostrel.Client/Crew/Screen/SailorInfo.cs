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
    public Label labType = null!,
        labHp = null!,
        labBtnPractice = null!;
    public Node propertyGrid = null!,
        labNotBornSkillTips = null!,
        labSkillTips = null!,
        btnAppoint = null!,
        Relieve = null!;
    public Template Property = null!;
    public SailorSkillItem sailorSkillItem = null!;
    public Button btnManoeuvre = null!;

    private bool IsPractised => _sailor.Proficiency >= SailorManager.Instance.GetSailorProficiency(_sailor);

    public void Show(PlayerSailor sailor)
    {
        _sailor = sailor;
        Level.ShowLevel(sailor);
        Proficiency.ShowProficiency(sailor);
        btnManoeuvre.Node.Active = !sailor.SeasonPassExclusive;
        labBtnPractice.Key =
            !IsPractised ? "Sailor_UpExp"
            : sailor.HasTalent ? "Sailor_UPSkill"
            : "Sailor_AwakeSkill";
        (btnAppoint.Active, Relieve.Active) = (!sailor.IsSeated, sailor.IsSeated);
        bool counts = SailorManager.Rules.IsProficient(sailor);
        Readiness.Show(Localized.Text(counts ? "crew_ready" : "crew_not_ready", CrewTexts.Number(sailor.ProficiencyToServe())), counts);
        labType.Text = sailor.Job().Stations();
        labHp.Text = $"{sailor.Formation} / {SailorManager.Careers.LevelRow(PlayerSailorExtension.Level(sailor))?.MaxFormationNumber}";
        propertyGrid.FillRows(
            Property,
            sailor.Skills(),
            (row, skill) =>
                row.Need<PropertyItem>()
                    .SetData(
                        skill,
                        skill.Growth != 0 ? Localized.Text("crew_per_level", CrewTexts.Percent(skill.Growth)) : "",
                        counts ? "good" : "soft"
                    ),
            labNotBornSkillTips
        );
        SailorTalentLevel? talent = sailor.TalentLevel();
        sailorSkillItem.Node.Active = talent is not null;
        labSkillTips.Active = talent is null;
        if (talent is not null)
            sailorSkillItem.SetData(talent);
    }

    private void OnBtnManoeuvre()
    {
        if (SailorManager.Careers.RoomToLearn(_sailor) > 0)
            SailorManoeuvre.Show(_sailor);
        else
            GameUtil.Infor(_sailor.Job().TransferSailorIds.Count > 0 ? "SailorCurrentMaxExpTips" : "SailorMaxExpTips");
    }

    private void OnBtnPractice()
    {
        if (IsPractised)
            SailorPanel.Instance!.ShowTalentTab();
        else
            SailorPractice.Show(_sailor);
    }

    private void OnBtnAppoint() => SailorPanel.Instance!.OnBtnAppoint();

    private void OnBtnNation() => SailorNationPanel.Show(_sailor);
}
