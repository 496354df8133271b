namespace Orvanta.Common.Battle;

/// <summary>A sailor at a station of a ship in battle.</summary>
public sealed class ShipSailorInfo
{
    private ShipSailorInfo(SailorSkillManager rules, SailorTemplate template, PlayerSailor sailor, SailorStationId station)
    {
        PlayerSailor = sailor;
        WorkStationId = station;
        DamageBodyType = GetDamageShipBody(station);
        IsWorkEffective = template.EffectivePositions.Contains(station);
        Skills = [.. template.Skills, .. BornSkills(rules, sailor)];
        CurFormation = MaxFormation = sailor.Formation;
        if (
            sailor.Talent is { Id: not 0 } talent
            && rules.GetMaxProficiency(sailor) != 0
            && rules.IsProficient(sailor)
            && rules.GetTalentSkill(talent.Id, talent.Level) is { } level
        )
            TalentInfo = new TalentUseInfo(level.TalentId, level.SkillInfo);
    }

    public PlayerSailor PlayerSailor { get; }

    public long PlayerSailorId => PlayerSailor.PlayerSailorId;

    /// <summary>Those of the job, then those the sailor was born with.</summary>
    public IReadOnlyList<SailorSkill> Skills { get; }

    /// <summary>Null when the talent does not count.</summary>
    public TalentUseInfo? TalentInfo { get; }

    public SailorStationId WorkStationId { get; }

    /// <summary>The part of the ship whose hits cost this station's crew.</summary>
    public BattleShipBodyType DamageBodyType { get; }

    /// <summary>The job counts at this station.</summary>
    public bool IsWorkEffective { get; }

    public int CurFormation { get; set; }

    public int MaxFormation { get; }

    public int ChgFormation => MaxFormation - CurFormation;

    public int BasicChgExperience { get; set; }

    public int BasicChgProficiency { get; set; }

    public int BasicChgSupplyGold { get; set; }

    public int SupplyDiamond { get; set; }

    public int SupplyGold { get; set; }

    public int ChgProficiency { get; set; }

    public int ChgExperience { get; set; }

    /// <returns>Null for a sailor whose job is unknown.</returns>
    public static ShipSailorInfo? Of(SailorSkillManager rules, PlayerShipSailorSlot slot) =>
        slot.SailorInfo is { } sailor && rules.GetTemplate(sailor.SailorTitleId) is { } template
            ? new ShipSailorInfo(rules, template, sailor, slot.StationId)
            : null;

    public static BattleShipBodyType GetDamageShipBody(SailorStationId station) =>
        station switch
        {
            SailorStationId.BridgeStation => BattleShipBodyType.topBody,
            SailorStationId.TorpedoStation => BattleShipBodyType.normalBody,
            SailorStationId.AntiaircraftStation => BattleShipBodyType.normalBody,
            SailorStationId.PilotsStation => BattleShipBodyType.normalBody,
            _ => BattleShipBodyType.armorBody,
        };

    private static IEnumerable<SailorSkill> BornSkills(SailorSkillManager rules, PlayerSailor sailor)
    {
        foreach (long id in sailor.BornSkills)
        {
            if (rules.GetSailorSkill((int)id) is { } skill)
                yield return skill;
            else
                Log.Default.ErrorFormat("sailor skill {0} not found", id);
        }
    }
}

/// <summary>The use of a sailor's talent in a battle.</summary>
public sealed class TalentUseInfo(long talentId, ConsumableItem talent) : PlayerItemInfo(talent)
{
    public long TalentId { get; } = talentId;

    public ConsumableItem Talent => Item;

    /// <summary>What the talent does on this ship, where that differs from its template.</summary>
    public IReadOnlyList<BattleEffect>? OverrideTalentEffects { get; set; }
}
