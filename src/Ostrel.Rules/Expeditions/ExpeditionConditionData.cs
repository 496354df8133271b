using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Expeditions;

/// <summary>The ships chosen for an expedition, and the sailors on board.</summary>
public sealed record Squadron(List<ShipProto> Ships, List<(long TitleId, int Level)> Sailors)
{
    public int SailorLevels => Sailors.Sum(sailor => sailor.Level);
}

/// <param name="Detail">The key of the text that describes it.</param>
/// <param name="Condition">Null for an unknown kind, which is never met.</param>
public sealed record ExpeditionConditionData(long Id, string Detail, IExpeditionCondition? Condition)
{
    public bool IsMetBy(Squadron squadron) => Condition?.IsMetBy(squadron) == true;
}

public interface IExpeditionCondition
{
    bool IsMetBy(Squadron squadron);
}

/// <param name="ShipLevel">The lowest grade.</param>
/// <param name="ShipNation">0 for any.</param>
public sealed record ExpeditionConditionShipCountData(List<long> ShipTypesId, long ShipLevel, long ShipNation, long ShipCount)
    : IExpeditionCondition
{
    public bool Counts(ShipProto ship) =>
        (ShipNation == 0 || ship.NationId == ShipNation) && ShipTypesId.Contains(ship.ShipTypeFamily.Id) && ship.Stars >= ShipLevel;

    public bool IsMetBy(Squadron squadron) => squadron.Ships.Count(Counts) >= ShipCount;
}

/// <summary>One of the named ships sails.</summary>
public sealed record ExpeditionConditionSpeifiedShipData(List<long> ShipsId) : IExpeditionCondition
{
    public bool IsMetBy(Squadron squadron) => squadron.Ships.Exists(ship => ShipsId.Contains(ship.ShipProtoId));
}

/// <param name="SailorLevel">The lowest sum of all sailors' levels.</param>
public sealed record ExpeditionConditionSailorLevelData(long SailorLevel) : IExpeditionCondition
{
    public bool IsMetBy(Squadron squadron) => squadron.SailorLevels >= SailorLevel;
}

public sealed record ExpeditionConditionSailorTitleCountData(long SailorTitleId, long SailorCount) : IExpeditionCondition
{
    public bool IsMetBy(Squadron squadron) => squadron.Sailors.Count(sailor => sailor.TitleId == SailorTitleId) >= SailorCount;
}
