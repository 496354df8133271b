using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Gear;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Tutorials;

/// <summary>No battle has been fought yet.</summary>
public sealed class StepFirstBattleCondition : GuideStepStartCondition
{
    public override bool CheckCondition() => UserData.Instance.GetItem("regular_battle") + UserData.Instance.GetItem("ladder_battle") == 0;
}

/// <summary>The reward of a task waits to be collected.</summary>
public sealed class StepTaskReward : GuideStepStartCondition
{
    /// <summary>The task's id.</summary>
    public long Task;

    public override bool CheckCondition() => UserData.Instance.GetTask(Task) is { Status: TasksStaus.finished };
}

/// <summary>Another save point has been reached.</summary>
public sealed class StepPreStepFinishCondition : GuideStepStartCondition
{
    [NameOf("save point")]
    public string PreStepSavePoint = "";

    public override bool CheckCondition() => GameGuideManager.IsSavePointFinish(PreStepSavePoint);
}

/// <summary>The current ship can get this component now.</summary>
public sealed class StepResearchA : GuideStepStartCondition
{
    [NameOf("item")]
    public string Component = "";

    public override bool CheckCondition() =>
        MainSceneData.Instance.CurrentPlayerShip is { } own
        && GameDataManager.ShareManager.GetShipProto(own.PiShipId) is { } ship
        && ship.CanEquipItemList.Find(item => item.KeyName == Component) is { } component
        && RefitOffer.For(new RefitChoice(ship, component)).IsReadyResearch;
}

/// <summary>A new ship can be researched and bought.</summary>
public sealed class ComponentResearchCondition : GuideStepStartCondition
{
    [NameOf("item")]
    public string Ship = "";

    public override bool CheckCondition() =>
        GameDataManager.ShareManager.GetShipProto(Ship) is { } ship
        && RefitOffer.For(new RefitChoice(ship)) is { Step: RefitStep.ResearchShip, Obstacle: null, IsAffordable: true };
}

/// <summary>The player's experience is enough to train a sailor.</summary>
public sealed class StepSailor : GuideStepStartCondition
{
    public long Experience;

    public override bool CheckCondition() => UserData.Instance.BattleExperience >= Experience;
}

/// <summary>An accessory lies in the box that fits the current ship.</summary>
public sealed class StepAccessoryEquip : GuideStepStartCondition
{
    public override bool CheckCondition() =>
        MainSceneData.Instance.CurrentPlayerShip is { } own
        && GameDataManager.ShareManager.GetShipProto(own.PiShipId) is { } ship
        && AccessoryManager.Spare.Any(accessory => AccessoryManager.IsAccessoryCanEquip(accessory, accessory.Kind.Seat, ship));
}

/// <summary>There is a book to train a sailor with.</summary>
public sealed class StepSailorExpBook : GuideStepStartCondition
{
    public override bool CheckCondition() =>
        SailorManager.Instance.playerSailors.Values.Any(static sailor => sailor.IsBook && sailor.Count > 0);
}

/// <summary>Enough spare accessories of the lowest quality for a merge.</summary>
public sealed class StepAccessorySynthetic : GuideStepStartCondition
{
    private const int Seats = 5,
        White = 1;

    public override bool CheckCondition() => AccessoryManager.Spare.Count(static accessory => accessory.Kind.QualityId == White) >= Seats;
}

/// <summary>An achievement's reward waits to be collected.</summary>
public sealed class StepFinishFirstAchievementCondition : GuideStepStartCondition
{
    public override bool CheckCondition() => UserData.Instance.CanDoAchieve.Count > 0;
}
