using System.Diagnostics.CodeAnalysis;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>
/// The ship that the hub and its menus show, the one that sails, and what many screens ask of them. It outlives the hub; what
/// outlives the program is the ship that the server knows as equipped.
/// </summary>
public sealed class MainSceneData
{
    private readonly FromTables<BattleBoxSteps> _battleBoxes = new(() => new BattleBoxSteps(ClientConfig.GetValue("battle_boxes")));

    /// <summary>The type of the last ship of his own that the player has chosen; -1 for none.</summary>
    private long _ownShipProtoId = -1;

    public static MainSceneData Instance => Scope.Login.Get<MainSceneData>();

    /// <summary>The type of ship in view; choosing one brings her into the harbour.</summary>
    [DisallowNull]
    public ShipProto? CurrentShip
    {
        get;
        set
        {
            field = value;
            CurrentPlayerShip = UserData.Instance.GetShipByProto(value.ShipProtoId);
            _ownShipProtoId = CurrentPlayerShip?.PiShipId ?? _ownShipProtoId;
            if (UIBackgroundScene.Instance.Exists())
                Display(value);
            else
                UIBackgroundScene.Onstart += () => Display(value);
        }
    }

    /// <summary>The player's ship of the type in view; null while he only looks at one.</summary>
    public PlayerShip? CurrentPlayerShip { get; private set; }

    /// <summary>The ship that sails: the last of his own that the player has chosen, whatever he looks at now.</summary>
    public PlayerShip? OwnShip =>
        UserData.Instance.GetShipByProto(_ownShipProtoId) ?? UserData.Instance.GetShip(UserData.Instance.EquipedShipId);

    /// <summary>What <see cref="CurrentPlayerShip"/> can do, by the properties' key names.</summary>
    public Dictionary<string, double>? CurrentShipProperties { get; set; }

    /// <summary>The boxes that a day's battles earn, in the order in which they come.</summary>
    public IReadOnlyList<BattleBoxPrototype> BattleBoxes => _battleBoxes.Value.Steps;

    /// <summary>The first of the day's boxes that the player has not opened; null when he has opened all.</summary>
    public BattleBoxPrototype? NextBattleBox => BattleBoxes.FirstOrDefault(static box => !IsOpened(box));

    public bool IsNextBoxEarned => NextBattleBox is { } box && GetCurrentProgress((int)box.Index) >= 1;

    public static bool IsOpened(BattleBoxPrototype box) =>
        ((UserData.Instance.PlayerDayPvpInfo?.DayBoxStatus ?? 0) & (1 << (int)(box.Index - 1))) != 0;

    /// <summary>Whether a ship is in a battle, needs repair or is on an expedition.</summary>
    /// <param name="showNotice">A message says which.</param>
    public bool IsShipLocked(PlayerShip? playerShip, bool showNotice)
    {
        if (playerShip.Lock().TextKey() is not { } reason)
            return false;
        if (showNotice)
            GameUtil.Infor(reason);
        return true;
    }

    public bool IsShipLocked(long shipProtoId) => IsShipLocked(UserData.Instance.GetShipByProto(shipProtoId), showNotice: true);

    public bool IsCurrentShipLocked() => IsShipLocked(OwnShip, showNotice: true);

    /// <summary>The day's battle experience that earns a box; the first is 1.</summary>
    public long GetTotalExp(int step) => _battleBoxes.Value.Total(step);

    /// <summary>How far the player is on the way from the box before to this one, from 0 to 1.</summary>
    public float GetCurrentProgress(int step) => _battleBoxes.Value.Progress(step, UserData.Instance.PlayerDayPvpInfo?.DayBattleExp ?? 0);

    /// <summary>Whether the hub should remind the player that there is something to research on his ship.</summary>
    public bool CheckCanRefit() =>
        MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main
        && CurrentShip is { } type
        && CurrentPlayerShip is { } ship
        && RefitReminder.IsDue(type, ship);

    private void Display(ShipProto type) =>
        UIBackgroundScene.Instance!.ShowShipById(
            type.ShipProtoId,
            IsShipLocked(CurrentPlayerShip, showNotice: false),
            Announce,
            ItemManager.GetPatternPostfix(CurrentPlayerShip?.DecorationItemId ?? -1)
        );

    private void Announce()
    {
        CurrentShipProperties = CurrentPlayerShip is { } ship ? UserData.GetPlayerShipProperties(ship).ToDictionary() : null;
        Engine.Current.Receivers.Broadcast("OnShipChange");
    }
}
