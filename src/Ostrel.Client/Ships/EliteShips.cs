using Orvanta.Common.proto;

namespace Ostrel.Client.Ships;

/// <summary>Ships on which everything is researched.</summary>
public static class EliteShips
{
    /// <summary>Has the server mark the player's ships as elite.</summary>
    /// <param name="then">Is told whether it did.</param>
    public static void Declare(long[] shipIds, Action<bool>? then = null)
    {
        var request = new Ints();
        request.Values.AddRange(shipIds);
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.SetEliteShips,
            request,
            reply =>
            {
                foreach (PlayerShip ship in shipIds.Select(UserData.Instance.GetShip).OfType<PlayerShip>().Where(_ => reply.Success))
                {
                    ship.Elite = true;
                    NotificationCenter.DefaultCenter.PostNotification(ShipTopics.BecameElite);
                }
                then?.Invoke(reply.Success);
            }
        );
    }
}
