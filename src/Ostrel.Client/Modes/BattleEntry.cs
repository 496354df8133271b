using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Crew;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Modes;

/// <summary>The way from the hub into a mode with the current ship: what is checked, and where each mode leads.</summary>
public static class BattleEntry
{
    public const string QueueScene = "BattleLoadingScene";
    private const int LowestSprintGrade = 8;

    private static PlayerShip? Ship => MainSceneData.Instance.OwnShip;

    /// <summary>Starts a battle in the chosen mode, or shows why it can't.</summary>
    public static void OnStartBattleBtnClicked() => SetOut(BattleModes.Current);

    /// <summary>The same for any of <see cref="BattleModes"/>.</summary>
    public static void SetOut(string mode)
    {
        if (Ship is not { } ship || !Admits(mode, ship))
            return;
        if (mode is not (BattleModes.Expedition or BattleModes.Campaign) && LacksCrew(ship) && SailorTipsPanel.Show() is { } reminder)
            reminder.curCallback = () => JoinBattle(mode);
        else
            JoinBattle(mode);
    }

    public static void JoinBattle(string currentMode)
    {
        if (CheckRentals())
            EquipAnd(() => Enter(currentMode));
    }

    /// <summary>False if the current ship or something on board is an expired rental; a message says which.</summary>
    public static bool CheckRentals()
    {
        if (Ship is not { } ship || !UserData.Instance.HasExpiredRentItemInUse(ship, out ExpiredRentals expired))
            return true;
        GameUtil.Alarm(expired.Ship ? "CanNotUseExpiredStartGame" : "UnloadExpiredRentalItemsBeforeGame", noCloseBg: true);
        return false;
    }

    public static void OnSinglePlayerClicked() => EquipAnd(() => Load(SceneLoader.Campaign));

    public static void OnMultiPlayerClicked() => EquipAnd(() => Open(MainUIMenu.BattleModeSelect));

    /// <summary>Whether a ship may take part in a sprint race; if not, a message says why.</summary>
    public static bool IsShipaVailable(ShipProto type) =>
        (type.Stars >= LowestSprintGrade || Refuse("请使用Ⅷ~X级战船！"))
        && (type.ShipType is not ("submarine" or "carrier") || Refuse("不允许使用潜艇或航母！"));

    private static bool Admits(string mode, PlayerShip ship) =>
        BattleModes.QueueOf(mode) switch
        {
            null => true,
            PVPBattleController.Mode.Ranking when ship.ExpiredAt != 0 => Refuse("LocalizeString321"),
            _ when ship.Lock() == ShipLock.InBattle => Refuse("ShipInBattleTips"),
            _ when ship.Lock().TextKey() is { } reason => Refuse(reason),
            PVPBattleController.Mode.Simulation => Refuse("simulation_no_UnlockDesc_temporary"),
            PVPBattleController.Mode.Ranking when !RankManager.Instance.IsRankingOpen() => OfferOtherModes("ranking_no_Unlock_Season"),
            PVPBattleController.Mode.Ranking when !RankManager.Instance.IsInThePeriodsOfRanking() => OfferOtherModes(
                "ranking_no_Unlock_Desc"
            ),
            PVPBattleController.Mode.Ranking => !GameUtil.RejectedCurrentPlayershipRanking(),
            PVPBattleController.Mode.Sprint_race when !SprintRankManager.IsOpening() => Refuse("赛季未开启!"),
            PVPBattleController.Mode.Sprint_race => IsShipaVailable(GameDataManager.ShareManager.AllShipProtosDic[ship.PiShipId]),
            _ => true,
        };

    private static bool Refuse([NameOf("text")] string reason)
    {
        GameUtil.Infor(reason);
        return false;
    }

    /// <summary>The reason comes last, so that no other notice takes its place.</summary>
    private static bool OfferOtherModes([NameOf("text")] string reason)
    {
        Open(MainUIMenu.BattleModeSelect);
        return Refuse(reason);
    }

    /// <summary>In his first two battles nobody is bothered about crews.</summary>
    private static bool LacksCrew(PlayerShip ship) =>
        SystemConfigManager.Instance.OpenSailorSystem
        && UserData.Instance.BattlesFought > 1
        && !SailorManager.Instance.CheckSailorCaptain(ship);

    private static void EquipAnd(Action then)
    {
        if (Ship is { } ship)
            GameUtil.EquipShip(ship.Id, then);
    }

    private static void Enter(string mode)
    {
        if (BattleModes.QueueOf(mode) is { } queue and not PVPBattleController.Mode.Simulation)
        {
            PVPBattleController.PVPMode = queue;
            Load(QueueScene);
        }
        else if (mode == BattleModes.Campaign)
            Load(SceneLoader.Campaign);
        else if (mode == BattleModes.Expedition)
            Open(MainUIMenu.ExpeditionPanel);
        else if (mode == BattleModes.FleetRace)
            Open(MainUIMenu.FleetMatchPanel);
    }

    private static void Open(MainUIMenu menu) => MainUISwitchContrller.Instance.ChangeMenu(menu);

    public static void Load(string scene)
    {
        if (!HubMenus.Has($"scenes/{scene}"))
            GameUtil.Infor(HubMenus.NotOpenYet);
        else
            SceneLoader.LoadScene(scene);
    }
}
