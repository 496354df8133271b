namespace Ostrel.Rules.Campaigns;

/// <summary>What a star is earned for.</summary>
public sealed record ConditionData(ConditionData.ConditionType type, string arg0 = "", string arg1 = "")
{
    /// <summary>The names stand in the battle table, and are the keys of the conditions' texts.</summary>
    public enum ConditionType
    {
        killAll,
        costTime,
        leftBlood,
        killTargetEnmy,
        gotoTargetArea,
        firendShipBlood,
        friendShipAlive,
        killEnmyShipNum,
        aliveToEnd,
        flagshipLeftBlood,
    }
}
