using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Ships on which everything is researched.</summary>
public static class EliteShips
{
    /// <summary>Declares the player's ship of a type elite if she has just become so, and shows the news.</summary>
    public static void Celebrate(ShipProto type)
    {
        if (UserData.Instance.GetShipByProto(type.ShipProtoId) is not { Elite: false } ship || !GameUtil.IsEliteShip(ship))
            return;
        Declare(
            [ship],
            isElite =>
            {
                if (isElite)
                    UiRoot.Open<EliteShipTips>("EliteShipTips")?.SetData(type, null);
            }
        );
    }

    /// <summary>Declares all ships that are elite without the server knowing it.</summary>
    public static void DeclareAll()
    {
        PlayerShip[] ships = [.. UserData.Instance.Ships?.Ships.Where(ship => !ship.Elite && GameUtil.IsEliteShip(ship)) ?? []];
        if (ships.Length > 0)
            Declare(ships);
    }

    /// <summary>Has the server mark the player's ships as elite.</summary>
    /// <param name="then">Called with whether it did.</param>
    public static void Declare(PlayerShip[] ships, Action<bool>? then = null)
    {
        var request = new Ints();
        request.Values.AddRange(ships.Select(ship => ship.Id));
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.SetEliteShips,
            request,
            reply =>
            {
                foreach (PlayerShip ship in ships.Where(_ => reply.Success))
                {
                    ship.Elite = true;
                    NotificationCenter.DefaultCenter.PostNotification(ShipTopics.BecameElite);
                }
                then?.Invoke(reply.Success);
            },
            (_, _) => then?.Invoke(false)
        );
    }
}
