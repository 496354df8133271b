namespace Orvanta.Common.Battle;

/// <summary>Where a sailor may serve and what he can become. Screens and server both ask here, so they agree.</summary>
public sealed class SailorCareers(TableSource rows, SailorSkillManager sailors)
{
    /// <summary>The job of newcomers, who may take any station.</summary>
    public const int Newcomer = 1;

    /// <summary>The quality of the job with which each department begins.</summary>
    public const int FirstJobQuality = 2;

    private const int LowestLevelCap = 75;
    private const int HighestLevelCap = 90;

    private readonly ILookup<(long Quality, long Department), (int Talent, int[] Resets)> _talents = rows("GetSailorTalentBornProto")
        .Select(row =>
            (
                Key: (row.GetInt("quality") - 1, row.GetInt("department")),
                Talent: (int)row.GetInt("talent_id"),
                Resets: Json.Parse(row.GetString("reset_count_section")!)!.AsArray().Select(count => (int)count.Number()).ToArray()
            )
        )
        .ToLookup(row => row.Key, row => (row.Talent, row.Resets));

    public IReadOnlyDictionary<int, SailorInfoPrototype> Records { get; } =
        rows("LoadSailorNewBieProtoTypes").Select(SailorInfoPrototype.Read).ToDictionary(record => record.SailorTemplateId);

    /// <summary>The level from which a talent can wake.</summary>
    public int WakeLevel => sailors.Templates[Newcomer].TransferLevel;

    /// <summary>The catalogue quality, from 0 to 4.</summary>
    public int QualityOf(PlayerSailor sailor) => Records.GetValueOrDefault(sailor.SailorTemplateId)?.Quality ?? 0;

    public SailorTemplate JobOf(PlayerSailor sailor) => sailors.Templates[sailor.SailorTitleId];

    public bool CanServe(int title, SailorStationId station) =>
        title == Newcomer || sailors.Templates.TryGetValue(title, out SailorTemplate? job) && job.EffectivePositions.Contains(station);

    /// <summary>The job to which a sailor returns when he starts over; null if he has not risen above it.</summary>
    public SailorTemplate? FirstJobOf(PlayerSailor sailor)
    {
        SailorTemplate job = JobOf(sailor);
        int department = job.DepartmentId >= (int)SailorDepartment.AidWatch ? (int)SailorDepartment.Aid : job.DepartmentId;
        return job.Quality <= FirstJobQuality
            ? null
            : sailors.Templates.Values.FirstOrDefault(first => first.DepartmentId == department && first.Quality == FirstJobQuality);
    }

    /// <summary>The highest level that the sailor's current job allows.</summary>
    public int LevelCap(PlayerSailor sailor) =>
        Math.Max(LowestLevelCap, JobOf(sailor).TransferLevel is 0 ? HighestLevelCap : JobOf(sailor).TransferLevel);

    public SailorUpgrade? LevelRow(int level) => sailors.Upgrades.FirstOrDefault(row => row.SailorLevel == level);

    /// <summary>The experience that the sailor can still take before he reaches his cap.</summary>
    public int RoomToLearn(PlayerSailor sailor) =>
        Math.Max(0, sailors.Upgrades.Last(row => row.SailorLevel <= LevelCap(sailor)).RequiredExperience - sailor.Experience);

    /// <summary>The experience that one sailor, or one book of a pile, gives to whoever absorbs it.</summary>
    public int ExperienceOf(PlayerSailor source) =>
        source.IsBook
            ? (int)(sailors.GetTalentSkill(source.Talent?.Id ?? 0, 1)?.SkillInfo.Effects.FirstOrDefault()?.EffectParams.X ?? 0)
            : Math.Max(1, (int)sailors.CalculatebsorbExp(source.Experience, QualityOf(source)));

    /// <summary>The gold that it costs to absorb one sailor or one book.</summary>
    public int AbsorbCost(PlayerSailor source) => LevelRow(sailors.GetSailorLevel(source.Experience))?.AbsorbCostSilver ?? 0;

    /// <summary>
    /// The talents that waking or the next reset can give, each with its chance. Great talents are rarer, and a reset never returns
    /// the current one.
    /// </summary>
    /// <param name="resets">In place of the number that the sailor has had.</param>
    public List<(SailorTalentTemplate Talent, double Chance)> TalentOdds(PlayerSailor sailor, int? resets = null)
    {
        int draw = sailor.HasTalent ? (resets ?? sailor.TalentResetCount) + 1 : 1;
        var weighted = _talents[(QualityOf(sailor), JobOf(sailor).DepartmentId)]
            .Where(row => row.Talent != sailor.Talent?.Id && row.Resets[0] <= draw && (row.Resets[1] == 0 || draw <= row.Resets[1]))
            .Select(row => sailors.Talents[row.Talent])
            .Select(talent => (Talent: talent, Weight: Math.Pow(0.25, talent.Quality)))
            .OrderBy(entry => entry.Weight)
            .ToList();
        double total = weighted.Sum(entry => entry.Weight);
        return weighted.ConvertAll(entry => (entry.Talent, entry.Weight / total));
    }
}
