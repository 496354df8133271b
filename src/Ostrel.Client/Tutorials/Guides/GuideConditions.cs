using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Gear;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Tutorials;

/// <summary>No battle has been fought yet.</summary>
public sealed class StepFirstBattleCondition : GuideStepStartCondition
{
    public override bool CheckCondition() => UserData.Instance.BattlesFought == 0;
}

/// <summary>The reward of a task waits to be collected.</summary>
public sealed class StepTaskReward : GuideStepStartCondition
{
    /// <summary>The task's id.</summary>
    public long Task;

    public override bool CheckCondition() => UserData.Instance.GetTask(Task) is { Status: TasksStaus.finished };
}

/// <summary>The player left the first lessons before their end. In a menu, the button that leads to them leads back.</summary>
public sealed class StepLessonsLeft : GuideStepStartCondition
{
    public override bool CheckCondition() => FirstLessons.WereLeft && MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main;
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
        UserData.Instance.BattlesFought > 0
        && ShipInPort is { } own
        && GameDataManager.ShareManager.GetShipProto(own.PiShipId) is { } ship
        && ship.CanEquipItemList.Find(item => item.KeyName == Component) is { } component
        && RefitOffer.For(new RefitChoice(ship, component)).IsReadyResearch;
}

/// <summary>A new ship can be researched or bought.</summary>
public sealed class ComponentResearchCondition : GuideStepStartCondition
{
    [NameOf("item")]
    public string Ship = "";
    public RefitStep Step = RefitStep.ResearchShip;

    public override bool CheckCondition() =>
        GameDataManager.ShareManager.GetShipProto(Ship) is { } ship
        && RefitOffer.For(new RefitChoice(ship)) is { Obstacle: null, IsAffordable: true } offer
        && offer.Step == Step;
}

/// <summary>The player owns a ship, and another one is chosen.</summary>
public sealed class StepShipWaits : GuideStepStartCondition
{
    [NameOf("item")]
    public string Ship = "";

    public override bool CheckCondition() =>
        GameDataManager.ShareManager.GetShipProto(Ship) is { } ship
        && UserData.Instance.Ships?.Ships.Exists(own => own.PiShipId == ship.ShipProtoId && own.Status == ShipStatus.Normal) == true
        && MainSceneData.Instance.CurrentPlayerShip?.PiShipId != ship.ShipProtoId;
}

/// <summary>There is a consumable in the storage that is better than what the current ship has in the same slot.</summary>
public sealed class StepSupply : GuideStepStartCondition
{
    [NameOf("item")]
    public string Item = "";

    public override bool CheckCondition() =>
        UserData.Instance.BattlesFought > 0
        && ShipInPort is { } own
        && ItemManager.ItemDictionaryByKey[Item].Id is var better
        && UserData.Instance.GetItem(better) > 0
        && SupplyManager.GetShipSupplyItems(own.PiShipId).FindIndex(slot => slot.Exists(item => item.Id == better)) is >= 0 and var slot
        && SupplyManager.GetPlayerConsumeSlot(own, slot).ConsumeItemId is not 0 and var loaded
        && loaded != better;
}

/// <summary>The player's experience is enough to train the first untrained sailor. A rented one trains for season points.</summary>
public sealed class StepSailor : GuideStepStartCondition
{
    public long Experience;

    public override bool CheckCondition() =>
        UserData.Instance.BattleExperience >= Experience
        && HasCaptain
        && Crew.FirstOrDefault(static sailor => sailor.IsUntrained()) is { SeasonPassExclusive: false };

    /// <summary>Of the current ship, in the order of their stations.</summary>
    internal static IEnumerable<PlayerSailor> Crew =>
        (MainSceneData.Instance.CurrentPlayerShip?.SailorSlots ?? [])
            .OrderBy(static slot => slot.Index)
            .Select(static slot => SailorManager.Instance.GetSailor(slot.PlayerSailorId))
            .OfType<PlayerSailor>();

    /// <summary>A new ship has no crew yet.</summary>
    internal static bool HasCaptain => SailorManager.Instance.GetPlayerShipFirstSailor() is { EquippedPos: 0 };
}

/// <summary>The current ship lacks sailors, nobody in the barracks could help out for free, and the player can pay for recruits.</summary>
public sealed class StepVacancy : GuideStepStartCondition
{
    public override bool CheckCondition() =>
        ShipInPort is { } own
        && SailorManager.FreeStations(own) is > 0 and var free
        && SailorManager.RecruitPrice(free) is var price
        && UserData.Instance.GetItem(price.Id) >= price.Value
        && !SailorManager.Instance.HasSpareSailor;
}

/// <summary>An accessory lies in the box that fits the current ship.</summary>
public sealed class StepAccessoryEquip : GuideStepStartCondition
{
    public override bool CheckCondition() =>
        MainSceneData.Instance.CurrentPlayerShip is { } own
        && GameDataManager.ShareManager.GetShipProto(own.PiShipId) is { } ship
        && AccessoryManager.Spare.Any(accessory => AccessoryManager.IsAccessoryCanEquip(accessory, accessory.Kind.Slot, ship));
}

/// <summary>There is a book to train a sailor with.</summary>
public sealed class StepSailorExpBook : GuideStepStartCondition
{
    public override bool CheckCondition() =>
        StepSailor.HasCaptain && SailorManager.Instance.playerSailors.Values.Any(static sailor => sailor.IsBook && sailor.Count > 0);
}

/// <summary>The first sailor of the current ship who is ready for more can rise to another job.</summary>
public sealed class StepSailorChangejob : GuideStepStartCondition
{
    public override bool CheckCondition() => ReadySailor is { } sailor && SailorManager.Instance.RedDotToChangeJob(sailor);

    /// <summary>He has the first dot on the crew screen.</summary>
    internal static PlayerSailor? ReadySailor => StepSailor.Crew.FirstOrDefault(SailorManager.Instance.CheckSailorRedDot);
}

/// <summary>The talent of the first sailor who is ready for more can be woken.</summary>
public sealed class StepSailorSkill : GuideStepStartCondition
{
    public override bool CheckCondition() =>
        StepSailorChangejob.ReadySailor is { HasTalent: false } sailor
        && SailorManager.Instance.IsSailorAwake(sailor)
        && SailorManager.Prices.Wake(sailor) is var price
        && UserData.Instance.GetItem(price.Id) >= price.Value;
}

/// <summary>The day's battles have earned a crate.</summary>
public sealed class StepClickChestReward : GuideStepStartCondition
{
    public override bool CheckCondition() => MainSceneData.Instance.IsNextBoxEarned;
}

/// <summary>A mode has opened not long ago. Whoever has risen further has found it by himself.</summary>
public sealed class StepNewMode : GuideStepStartCondition
{
    private const int Ranks = 3;

    public GameGuideManager.RankUnlockKeyName Feature;

    public override bool CheckCondition() =>
        UserData.Instance.PlayerLevel - GameGuideManager.GetDicUnlockLevelByKeyName(Feature) is >= 0 and < Ranks;
}

/// <summary>Enough spare accessories of the lowest quality for a merge, and what it costs.</summary>
public sealed class StepAccessorySynthetic : GuideStepStartCondition
{
    private const int Slots = 5,
        White = 1;

    public override bool CheckCondition() =>
        AccessoryManager.Spare.Count(static accessory => accessory.Kind.QualityId == White) >= Slots
        && GameTables.Accessories.Merges[White].Cost is var cost
        && UserData.Instance.GetItem(cost.Id) >= cost.Value;
}

/// <summary>An achievement's reward waits to be collected.</summary>
public sealed class StepFinishFirstAchievementCondition : GuideStepStartCondition
{
    public override bool CheckCondition() => UserData.Instance.CanDoAchieve.Count > 0;
}
