/*
 * Matches the free stations of a ship with the sailors aboard her predecessor and previews the
 * result, one tile per free station. SetData does the matching once, when Show opens the panel,
 * and moves nobody. The player then inherits that crew, recruits for the free stations at a price,
 * or goes to appoint sailors who are ashore. Inheriting and recruiting are carried out by
 * SailorManager, and the panel closes when it calls back.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>Offers a ship the crew of her predecessor in the research line, or recruits.</summary>
public sealed class SailorInheritancePanel : Component
{
    private PlayerShip _ship = null!;

    public Label Tips = null!;
    public Node Grid = null!,
        Appoint = null!,
        Inherit = null!;
    public Template Station = null!;

    private static SailorManager Crew => SailorManager.Instance;

    public static SailorInheritancePanel? Show(PlayerShip ship)
    {
        SailorInheritancePanel? panel = UiRoot.Open<SailorInheritancePanel>("SailorInheritancePanel");
        panel?.SetData(ship);
        return panel;
    }

    private void SetData(PlayerShip ship)
    {
        _ship = ship;
        ShipProto type = SailorManager.TypeOf(ship);
        PlayerShip? earlier = Crew.PredecessorOf(type);
        // Who is at sea with her cannot move.
        bool isAway = earlier.Lock() is ShipLock.InBattle or ShipLock.OnExpedition;
        // This is a copy, because TakeOne removes entries from it and the earlier ship's own slots
        // must stay as they are. It is empty without a predecessor.
        List<PlayerShipSailorSlot> waiting = isAway ? [] : [.. earlier?.SailorSlots ?? []];
        // A station is free when no slot of the ship has its position as index. ToList makes
        // TakeOne run once per station; a lazy query would take sailors again each time it was
        // read.
        var moves = type
            .SailorStaions.Where((_, position) => !ship.SailorSlots.Exists(slot => slot.Index == position))
            .Select(station => (Station: station, Sailor: TakeOne(station)))
            .ToList();
        Grid.FillRows(Station, moves, static (tile, move) => tile.Need<SailorTile>().Show(move.Sailor, move.Station.Name()));
        Inherit.Active = moves.Exists(move => move.Sailor is not null);
        // Appointing is offered only if someone ashore belongs to the ship's nation.
        Appoint.Active = Crew.Ashore.Any(sailor => sailor.Nation == type.NationId);
        // When Inherit is active a sailor was found in waiting, so earlier cannot be null in the
        // first branch.
        Tips.Text = Inherit.Active
            ? Localized.Text("InheritanceShipSailorTips1", SailorManager.TypeOf(earlier!).Name, type.Name)
            : Localized.Text("InheritanceShipSailorTips2", type.Name);

        // Each slot is given away once: with two free stations of the same kind and one fitting
        // sailor waiting, the first gets him and the second gets null.
        PlayerSailor? TakeOne(SailorStationId station) =>
            waiting.Find(slot => slot.StationId == station) is { } slot && waiting.Remove(slot)
                ? Crew.GetSailor(slot.PlayerSailorId)
                : null;
    }

    private void Close() => Node.Destroy();

    /// <summary>The earlier ship has nobody on her bridge then, so she must not stay the one that sails next.</summary>
    private void OnInherit() =>
        Crew.Inherit(
            _ship.Id,
            () =>
            {
                // Runs after the crew has moved, and changes the equipped ship only if that was
                // the predecessor.
                if (Crew.PredecessorOf(SailorManager.TypeOf(_ship))?.Id == UserData.Instance.EquipedShipId)
                    GameUtil.EquipShip(_ship.Id, null);
                Close();
            }
        );

    private void OnCallUp()
    {
        PlayerItem price = SailorManager.RecruitPrice(SailorManager.FreeStations(_ship));
        GameUtil.Alert(
            Localized.Text("SailorCallUpAllTips", CrewTexts.Number(price.Value)),
            () =>
            {
                // The purse is checked on confirmation, not when the question is put. The panel
                // closes either way, but after a recruitment only once CallUpFull calls back.
                if (GameUtil.CheckCurrencyEnough(price))
                    Crew.CallUpFull(_ship.Id, Close);
                else
                    Close();
            }
        );
    }

    private void OnAppoint()
    {
        Close();
        // On the sailor panel the player is already where he can appoint, so closing is enough.
        // Elsewhere the current ship is set first, and then the sailor screen is opened.
        if (MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.SailorPanel)
            return;
        MainSceneData.Instance.CurrentShip = SailorManager.TypeOf(_ship);
        MainScene.Instance?.OnBtnSailorCliked();
    }
}
