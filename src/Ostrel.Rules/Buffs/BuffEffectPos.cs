namespace Orvanta.Common.Battle;

/// <summary>The moments of a battle at which talents and statuses act.</summary>
public enum BuffEffectPos
{
    BuffEffPosNone = 0,
    BuffEffPosBattleBegin = 1,
    BuffEffPosHit = 2,
    BuffEffPosCollision = 3,
    BuffEffPosAftCalcDamage = 4,
    BuffEffPosSink = 5,
    BuffEffPosAftDeductDamage = 6,
    BuffEffPosBattleEnd = 7,
    BuffEffPosFire = 8,
    BuffEffPosEvent = 9,
    BuffEffPosAftDeductOxygen = 10,
    BuffEffPosPlaneTakeOff = 11,
    BuffEffPosPlaneAftDeductDamage = 12,
    BuffEffPosAftDeductDurability = 13,
    MaxBuffEffpos = 14,
}

/// <summary>How a status combines with one of its kind that the ship has already.</summary>
public enum BuffStatusPileType
{
    /// <summary>The stronger one stays; an equal one lasts longer by the new one's length.</summary>
    NoneOverlappingReset = 1,

    /// <summary>Both stay.</summary>
    OverlappingNotReset = 2,

    /// <summary>The first one stays.</summary>
    NoneOverlappingNotReset = 3,

    /// <summary>The stronger one stays; an equal one lasts until the later end.</summary>
    NoneOverlapping = 4,
}

/// <summary>The side whose talents and statuses are acting.</summary>
public enum HandlingType
{
    HandlingAtker = 1,
    HandlingAtkee = 2,

    /// <summary>A player alone, at a moment that is no attack.</summary>
    HandlingOther = 3,
}
