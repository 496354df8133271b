/*
 * Lets the player seat ships for an expedition and sends it off. RefreshShipsContainer must come
 * first, as it sets the expedition and the empty seats. A click on a seat leads through Offer to
 * the ship list, and the choice through OnSelectShip back into the seats; ShowSeats then redraws
 * them and raises Changed. The start button checks the rules in the client before it asks the
 * manager to begin.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Expeditions;

namespace Ostrel.Client.Expeditions;

/// <summary>The seats of an expedition and its start button, or in their place the ships from which a seat is filled.</summary>
public sealed class ExpeditionPrepareBottom : Component
{
    private ExpeditionData _expedition = null!;
    /// <summary>
    /// Indexed by seat, with null for an empty one; the length is the expedition's ship count.
    /// After a change, ShowSeats must run to redraw and to tell listeners.
    /// </summary>
    private PlayerShip?[] _seats = [];

    public Node Current = null!,
        AllShipSeats = null!;
    public Template Seat = null!;
    public ShipChoiceList ShipsContainer = null!;

    /// <summary>The choice of ships has changed.</summary>
    public Signal Changed { get; } = new();

    public Signal Started { get; } = new();

    /// <summary>
    /// Empty seats are skipped, so the count falls short of ShipCount until each seat is filled.
    /// </summary>
    public List<PlayerShip> SelectedShips => [.. _seats.OfType<PlayerShip>()];

    public Squadron Squadron => ExpeditionManager.Rules.Muster(SelectedShips, UserData.Instance.PlayerSailors.GetValueOrDefault);

    public void RefreshShipsContainer(ExpeditionData expedition)
    {
        (_expedition, _seats) = (expedition, new PlayerShip?[expedition.ShipCount]);
        ShipsContainer.Close();
        ShowSeats();
    }

    public void EmptySeatsOfAbsentShips()
    {
        List<PlayerShip> ships = GetShipsForSelect();
        // Takes the ship objects from the current list by id. An empty seat matches no ship and
        // stays empty, as does the seat of a ship that is no longer eligible.
        _seats = Array.ConvertAll(_seats, seated => ships.Find(ship => ship.Id == seated?.Id));
        ShowSeats();
    }

    private void ShowSeats()
    {
        AllShipSeats.FillRows(Seat, Enumerable.Range(0, _seats.Length), FillSeat);
        Changed.Raise();
    }

    private void FillSeat(Node node, int seat)
    {
        node.Name = $"Seat{seat}";
        node.Part<Button>("Empty").Clicked.Add(() => Offer(seat));
        (node.Child("Empty")!.Active, node.Child("Ship")!.Active) = (_seats[seat] is null, _seats[seat] is not null);
        if (_seats[seat] is { } ship)
            node.Part<ShipItem>("Ship").SetData(ship.PiShipId, callback: _ => Offer(seat));
    }

    private List<PlayerShip> GetShipsForSelect() =>
        ExpeditionManager.Rules.ShipsFor(_expedition, UserData.Instance.Ships?.Ships ?? [], OnlineManager.ServerNowTimestamp);

    private void Offer(int seat)
    {
        if (GetShipsForSelect() is not { Count: > 0 } ships)
        {
            GameUtil.Infor("NoAccordantShip");
            return;
        }
        // Hidden only once there are ships to offer; OnListClosed shows it again.
        Current.Active = false;
        ShipsContainer.Offer("expedition_choose", ships, ship => SeatOf(ship) >= 0, ship => OnSelectShip(ship, seat));
    }

    private int SeatOf(PlayerShip ship) => Array.FindIndex(_seats, seated => seated?.Id == ship.Id);

    private void OnSelectShip(PlayerShip ship, int seat)
    {
        // A ship can hold one seat, so she leaves her former one first. Moving her from seat 2 to
        // seat 0 empties 2; choosing her again for her own seat clears it and puts her back, which
        // is why the clearing precedes the assignment.
        if (SeatOf(ship) is >= 0 and var former)
            _seats[former] = null;
        _seats[seat] = ship;
        ShowSeats();
    }

    private void OnListClosed()
    {
        Current.Active = true;
        Current.RestartTweens();
    }

    private void OnBeginExpeditionButtonClick()
    {
        // The first rule that fails gives the message. Two ships that meet the conditions of a
        // three-ship expedition get as far as the count check.
        if (ExpeditionManager.Instance.FreeTeams == 0)
            GameUtil.Infor("ExpeditionTeamCountFull");
        else if (!ExpeditionRules.MeetsConditions(_expedition, Squadron))
            GameUtil.Infor("DoNotMeetTheConditions");
        else if (SelectedShips.Count != _expedition.ShipCount)
            GameUtil.Infor("ShipCountError");
        else
            ExpeditionManager.Instance.Begin(_expedition, SelectedShips, Started.Raise);
    }
}
