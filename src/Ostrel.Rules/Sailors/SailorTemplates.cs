namespace Orvanta.Common.Battle;

/// <summary>What a skill changes.</summary>
/// <param name="TargetShipType">The ship type family that it works on; 0 for every ship.</param>
/// <param name="Value">The change at the base level.</param>
public sealed record SkillEffect(long TargetShipType, long ShipProperyId, ValueInfo Value);

public sealed record SailorSkill(int SkillId, string I18NSkillName, SkillEffect Effect)
{
    /// <summary>The amount at each sailor level, the first at level 1.</summary>
    public required IReadOnlyList<double> LevelValue { get; init; }

    /// <summary>The change by a sailor of a level; above the last known level it stays as it is there.</summary>
    public ValueInfo ValueAt(int level) =>
        level > 0 && LevelValue.Count > 0 ? Effect.Value with { Value = LevelValue[Math.Min(level, LevelValue.Count) - 1] } : Effect.Value;
}

/// <summary>A sailor's job.</summary>
public sealed record SailorTemplate
{
    public int Id { get; init; }

    public string I18NTitle { get; init; } = "";

    public short Quality { get; init; }

    public string Icoin { get; init; } = "";

    /// <summary>A <see cref="SailorDepartment"/>.</summary>
    public int DepartmentId { get; init; }

    /// <summary>Stations at which the sailor's work counts.</summary>
    public IReadOnlySet<SailorStationId> EffectivePositions { get; init; } = new HashSet<SailorStationId>();

    /// <summary>The level from which the sailor can take another job.</summary>
    public short TransferLevel { get; init; }

    public long TransferCostItemId { get; init; }

    public long TransferCostItemCount { get; init; }

    public IReadOnlyList<int> TransferSailorIds { get; init; } = [];

    public IReadOnlyList<int> SkillIds { get; init; } = [];

    public IReadOnlyList<SailorSkill> Skills { get; init; } = [];
}

public sealed record SailorTalentTemplate
{
    public int Id { get; init; }

    public double BornRate { get; init; }

    public string I18NName { get; init; } = "";

    public string Icon { get; init; } = "";

    public int Quality { get; init; }

    /// <summary>A ship without this property gains nothing from the talent.</summary>
    public long PropertyId { get; init; }

    public string Music { get; init; } = "";

    public string I18NDialogue { get; init; } = "";

    public IReadOnlyList<SailorTalentLevel> Levels { get; init; } = [];
}

public sealed record SailorTalentLevel
{
    public int TalentId { get; init; }

    public string I18NDescription { get; init; } = "";

    public string I18NDialogue { get; init; } = "";

    public short Level { get; init; }

    public int UpgradeRequiredQuality { get; init; }

    public IReadOnlyList<PlayerItem> UpgradeRequiredItems { get; init; } = [];

    public int UpgradeRequiredProficiency { get; init; }

    /// <summary>Stations at which the talent counts.</summary>
    public IReadOnlySet<SailorStationId> EffectivePositions { get; init; } = new HashSet<SailorStationId>();

    /// <summary>The talent as a battle item.</summary>
    public required ConsumableItem SkillInfo { get; init; }

    /// <summary>The share by which the talent raises what it names.</summary>
    public double Share => SkillInfo.Effects.FirstOrDefault()?.EffectParams.Buff.LastOrDefault() ?? 0;

    public int SeasonPassPoint { get; init; }

    /// <summary>The proficiency that a sailor rented for a season needs.</summary>
    public int SeasonPassProficiency { get; init; }
}

/// <summary>What a sailor level asks and gives.</summary>
public sealed record SailorUpgrade
{
    public int SailorLevel { get; init; }

    public int MaxFormationNumber { get; init; }

    public int RequiredExperience { get; init; }

    public int BattleExp { get; init; }

    public int GoodBattleExp { get; init; }

    public int DisMatchedBattleExp { get; init; }

    public int AbsorbCostSilver { get; init; }
}

public enum SailorEffectType
{
    ShipProperty = 1,
    SummarizeReward = 2,
    RepairGold = 3,
    ConsumableItem = 4,
}
