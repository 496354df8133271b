using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Crew;

/// <summary>The player's sailors, the stations of the current ship, and what is selected on the crew screen.</summary>
public sealed partial class SailorManager
{
    /// <summary>Topic: another sailor is selected, or the selected one has changed. It carries the sailor, or null.</summary>
    public const string SailorInfoChangeNotify = "SailorInfoChangeNotify";

    private static readonly FromTables<SailorCareers> s_careers = new(() => new SailorCareers(GameTables.Rows, Rules));
    private static readonly FromTables<CrewPrices> s_prices = new(() =>
        new CrewPrices(GameTables.Rows, GameTables.Catalogue, Rules, Careers)
    );

    public static SailorManager Instance => Scope.Login.Get<SailorManager>();

    public static SailorSkillManager Rules => GameTables.Rules.Sailors;

    public static SailorCareers Careers => s_careers.Value;

    public static CrewPrices Prices => s_prices.Value;

    public static EventOffers Offers => ActivityManager.Instance.Offers;

    /// <summary>Null while an empty station is selected.</summary>
    public PlayerSailor? curPlayerSailor { get; private set; }

    /// <summary>The station that was selected last.</summary>
    public int curIndex { get; private set; }

    public Dictionary<long, PlayerSailor> playerSailors => UserData.Instance.PlayerSailors;

    /// <summary>The sailors who have no station. Books are not among them.</summary>
    public IEnumerable<PlayerSailor> Ashore => playerSailors.Values.Where(sailor => !sailor.HasStation && !sailor.IsBook);

    public PlayerShip Ship => MainSceneData.Instance.OwnShip!;

    public ShipProto ShipType => TypeOf(Ship);

    public static ShipProto TypeOf(PlayerShip ship) => GameTables.Catalogue.ShipsById[ship.PiShipId];

    public static int FreeStations(PlayerShip ship) => Math.Max(0, TypeOf(ship).SailorStaions.Count - ship.SailorSlots.Count);

    public static PlayerItem RecruitPrice(int sailors) =>
        new() { Id = ItemId.Gold, Value = sailors * GameDataManager.ShareManager.GetGameOption("call_up_sailor_cost", 100) };

    public static bool HasExpired(PlayerSailor sailor) => UserData.Instance.HasExpired(sailor.Attributes);

    public PlayerSailor? GetSailor(long id) => playerSailors.GetValueOrDefault(id);

    public PlayerSailor? SailorAt(int position) => GetSailor(Ship.SailorSlots.Find(slot => slot.Index == position)?.PlayerSailorId ?? 0);

    /// <summary>The player's pile of a kind of book; null if he has none.</summary>
    public PlayerSailor? GetBooks(long templateId) => playerSailors.Values.FirstOrDefault(sailor => sailor.SailorTemplateId == templateId);

    /// <summary>The sailor in the first station of a ship.</summary>
    public PlayerSailor? GetFirstSailor(PlayerShip? ship) => GetSailor(ship?.SailorSlots.MinBy(slot => slot.Index)?.PlayerSailorId ?? 0);

    public PlayerSailor? GetPlayerShipFirstSailor() => GetFirstSailor(MainSceneData.Instance.CurrentPlayerShip);

    public SailorStationId GetStationByIndex(int index) => ShipType.SailorStaions.ElementAtOrDefault(index);

    /// <summary>Whether every station of the ship is manned.</summary>
    public bool CheckSailorCaptain(PlayerShip ship) => FreeStations(ship) == 0;

    /// <summary>Whether the sailor's nation and job allow him a station of the current ship.</summary>
    public bool Fits(PlayerSailor sailor, int position) =>
        sailor.Nation == ShipType.NationId && Careers.CanServe(sailor.SailorTitleId, GetStationByIndex(position));

    /// <summary>Somebody in the barracks could take an empty station of the current ship.</summary>
    public bool HasSpareSailor =>
        Enumerable
            .Range(0, ShipType.SailorStaions.Count)
            .Any(position => SailorAt(position) is null && Ashore.Any(sailor => Fits(sailor, position)));

    public int SailorGridCount() => (int)VipManager.GetPrivilegeValue(PrivilegeId.MaxSailorGridCnt);

    public int SailorsDormitoryCount() => Ashore.Count();

    /// <summary>Whether one more sailor has room ashore. If not, the player is told how to get more.</summary>
    public bool CheckRoomAshore()
    {
        if (SailorsDormitoryCount() < SailorGridCount())
            return true;
        if (UserData.Instance.IsVipMaxLevel())
            GameUtil.Infor("SailorGridFull");
        else
            SailorsDormitoryTipsPanel.Show();
        return false;
    }

    /// <summary>The current ship's nation first; within a nation the better talent, then the higher level.</summary>
    public List<PlayerSailor> Sort(IEnumerable<PlayerSailor> sailors)
    {
        long nation = ShipType.NationId;
        return
        [
            .. sailors
                .OrderByDescending(sailor => sailor.Nation == nation)
                .ThenByDescending(sailor => sailor.Nation)
                .ThenByDescending(sailor => sailor.TalentKind()?.Quality ?? 0)
                .ThenByDescending(PlayerSailorExtension.Level)
                .ThenByDescending(Careers.QualityOf)
                .ThenBy(sailor => sailor.PlayerSailorId),
        ];
    }

    /// <summary>Selects a sailor, or tells that the selected one has changed.</summary>
    public void PostNotification(PlayerSailor? sailor)
    {
        curPlayerSailor = sailor;
        if (sailor?.EquippedShipId == Ship.Id)
            curIndex = sailor.EquippedPos;
        NotificationCenter.DefaultCenter.Announce(SailorInfoChangeNotify, sailor);
    }

    public void SelectStation(int index)
    {
        curIndex = index;
        PostNotification(SailorAt(index));
    }

    /// <summary>The ship is gone: its crew is ashore.</summary>
    public void ClearShipDataToSailor(PlayerShip ship)
    {
        foreach (PlayerShipSailorSlot slot in ship.SailorSlots)
            if (GetSailor(slot.PlayerSailorId) is { } sailor)
                (sailor.EquippedShipId, sailor.EquippedPos) = (0, -1);
        ship.SailorSlots.Clear();
    }

    /// <summary>The player's ship from which one of this type was researched; null if he has none.</summary>
    public PlayerShip? PredecessorOf(ShipProto type) =>
        type.PreShipProtos.FirstOrDefault() is { } earlier ? UserData.Instance.GetShipByProto(earlier.ShipProtoId) : null;

    /// <summary>Offers a crew for a ship that the player has just researched and bought.</summary>
    public SailorInheritancePanel? CheckSailorInherit(ShipProto type) =>
        SystemConfigManager.Instance.OpenSailorSystem
        && type is { CanBuyByDiamond: false, UnlockInfos.Count: > 0 }
        && UserData.Instance.GetShipByProto(type.ShipProtoId) is { } ship
        && FreeStations(ship) > 0
            ? SailorInheritancePanel.Show(ship)
            : null;
}
