using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Crew;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>Keeps the hub's current ship, her model and the strip in step with the player's ships and with what menus show.</summary>
public sealed class CurrentShipKeeper : HubPart
{
    private static MainSceneData Chosen => MainSceneData.Instance;

    private static UserData Player => UserData.Instance;

    private static GameDataManager Tables => GameDataManager.ShareManager;

    public override void OnHubReady()
    {
        // The harbour may be from an earlier hub, or even an earlier player: its ship is made anew.
        UIBackgroundScene.Instance!.ParternChanged = true;
        UserData player = Player;
        this.Observe(PlayerTopics.ShipRecordChanged, FollowRecord);
        if (!Tables.AllShipProtos.Any(type => player.GetShipByProto(type.ShipProtoId) is not null))
            Chosen.CurrentShip = Tables.AllShipProtos[0];
    }

    public override void OnHubRunning()
    {
        EliteShips.DeclareAll();
        TipsManager.Instance.RefreshRefitTips();
    }

    public override void OnHarbourShown()
    {
        Refit();
        TipsManager.Instance.RefreshRefitTips();
    }

    protected override void OnCreated()
    {
        this.Observe(ShipTopics.Preview, ChangeMainShip);
        this.Observe(HubTopics.MenuChanged, ReturnToOwnShip);
        // Both dots also ask whether the player can pay.
        this.Observe(PlayerTopics.InfoChanged, RefreshDots);
    }

    protected override void OnFrame()
    {
        if (UIBackgroundScene.Instance?.TargetShip?.Get<DisplayShip>() is { } ship && ship.shipProtoId == Chosen.CurrentShip?.ShipProtoId)
            ship.Visible = Chosen.CurrentPlayerShip.Lock() == ShipLock.None;
    }

    /// <summary>Shows what the player's ship is fitted with and wears by now. In menus he may be trying other paint on her.</summary>
    private static void Refit()
    {
        if (
            Chosen.CurrentPlayerShip is not { } ship
            || UIBackgroundScene.Instance is not { TargetShip: { } shown } harbour
            || shown.Get<DisplayShip>()?.shipProtoId != ship.PiShipId
        )
            return;
        shown.Need<ShipBodyGradeController>().EquipComponents(ship.Components);
        if (MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main)
            harbour.SetTargetShipPattern(ship.PiShipId, ItemManager.PatternDictionary.GetValueOrDefault(ship.DecorationItemId), ship);
    }

    /// <summary>A ship that the player only looked at makes way for his own in the hub, and in menus about her.</summary>
    private static void ReturnToOwnShip(object?[] args)
    {
        if (
            args is [MainUIMenu menu, ..]
            && (menu is MainUIMenu.Main or MainUIMenu.BattleModeSelect || menu.IsNamedAfterShip())
            && Chosen.OwnShip is { } own
            && own != Chosen.CurrentPlayerShip
        )
            Chosen.CurrentShip = SailorManager.TypeOf(own);
    }

    private static void RefreshDots()
    {
        TipsManager.Instance.RefreshRefitTips();
        TipsManager.Instance.RefreshSailorTips();
    }

    private static void ChangeMainShip(object?[] args)
    {
        if (args is [ShipProto type, ..])
            Chosen.CurrentShip = type;
    }

    /// <summary>Of several ships that change together only the last is named, so this asks for the current one's record itself.</summary>
    private static void FollowRecord()
    {
        if (Chosen.CurrentShip is { } type && Player.GetShipByProto(type.ShipProtoId) is not null)
            Chosen.CurrentShip = type;
        Refit();
    }

    /// <summary>The strip hears of it also under a menu that hides it.</summary>
    private void OnServiceConnect()
    {
        FollowRecord();
        if (ShipSelectPanel.Instance is { FocusShip: not null } strip)
            strip.CatchUp();
    }

    private void OnShipChange()
    {
        if (ShipSelectPanel.Instance is { } strip && strip.FocusShip != Chosen.CurrentShip)
            strip.Follow(Chosen.CurrentShip);
        RefreshDots();
    }
}
