using System.Globalization;
using System.Text.Json.Nodes;
using Ostrel.Rules.Campaigns;
using static Ostrel.Rules.Campaigns.ConditionData.ConditionType;

namespace Ostrel.Client.Campaigns;

/// <summary>What a star is earned for, watched during the battle.</summary>
public abstract class PveStarCondition
{
    public ConditionData ConditionData { get; internal set; } = null!;

    /// <summary>The condition in the player's language, and how far it has come.</summary>
    public string Text => Progress is { } progress ? $"{ConditionData.GetConditionLale()} ({progress})" : ConditionData.GetConditionLale();

    /// <summary>As the first condition of a scripted battle, failing it loses the battle.</summary>
    public virtual bool IsLeadTofailure => false;

    /// <summary>What has happened when it loses the battle.</summary>
    public virtual string Failure => "";

    internal Mission Mission { get; set; } = null!;

    protected virtual string? Progress => null;

    /// <summary>Once a second, and when the battle ends.</summary>
    public virtual void CheckCondition() { }

    public abstract bool GetState();
}

public static class StarConditions
{
    public const string ShipArg = "ship";

    /// <summary>What an author has to say about a condition, in order. A ship is named by her name in the mission file.</summary>
    public static string[] GetArgNamesByType(ConditionData.ConditionType type) =>
        type switch
        {
            costTime => ["minutes"],
            leftBlood => ["part"],
            killTargetEnmy or friendShipAlive => [ShipArg],
            firendShipBlood => [ShipArg, "part"],
            killEnmyShipNum => ["number"],
            flagshipLeftBlood => ["points"],
            _ => [],
        };

    /// <summary>A condition with a wrong argument is logged and never met. It keeps its place, which is its bit in the result.</summary>
    public static PveStarCondition GetCondition(this ConditionData data, Mission mission)
    {
        PveStarCondition condition;
        try
        {
            condition = Create(data);
        }
        catch (FormatException e)
        {
            Log.Default.ErrorFormat("Battle {0} leaves out the condition {1}: {2}", mission.BattleData.BattleId, data, e.Message);
            (condition, data) = (new UnmetCondition(), data with { arg0 = "0", arg1 = "0" });
        }
        (condition.ConditionData, condition.Mission) = (data, mission);
        return condition;
    }

    /// <exception cref="FormatException">An argument is no number.</exception>
    public static PveStarCondition Create(ConditionData data) =>
        data.type switch
        {
            killAll => new KillAllCondition(),
            costTime => new CostTimeCondition(Number(data.arg0)),
            leftBlood => new LeftBloodCondition(Number(data.arg0)),
            killTargetEnmy => new KillTargetEnmyCondition(Whole(data.arg0)),
            gotoTargetArea => new GotoTargetAreaCondition(),
            firendShipBlood => new FriendShipBloodCondition(Whole(data.arg0), Number(data.arg1)),
            friendShipAlive => new FriendShipAlivCondition(Whole(data.arg0)),
            killEnmyShipNum => new KilltEnmyNumCondition(Whole(data.arg0)),
            aliveToEnd => new AliveToEndCondition(),
            _ => new FlagShipLeftBloodCondition(Number(data.arg0)),
        };

    /// <summary>As the battle table has it.</summary>
    public static JsonObject ToJson(this ConditionData data) =>
        new()
        {
            ["type"] = $"{data.type}",
            ["arg0"] = data.arg0,
            ["arg1"] = data.arg1,
        };

    private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);

    private static long Whole(string text) => long.Parse(text, CultureInfo.InvariantCulture);

    private sealed class UnmetCondition : PveStarCondition
    {
        public override bool GetState() => false;
    }
}
