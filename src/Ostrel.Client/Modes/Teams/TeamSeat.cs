using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Modes;

/// <summary>One half of a team: a player with his ship, or the place that waits for one.</summary>
public sealed class TeamSeat : Component
{
    public Node Taken = null!,
        Free = null!,
        Ready = null!;
    public NamePlate Player = null!;
    public ShipTitle Title = null!;
    public Sprite Ship = null!;

    public void Show(PlayerInfo player, ShipProto? ship, bool isReady)
    {
        Player.Show(player);
        Show(ship, isReady);
    }

    /// <param name="mate">Null while nobody is there.</param>
    public void Show(TeamPlayerInfo? mate, bool isReady)
    {
        (Taken.Active, Free.Active) = (mate is not null, mate is null);
        if (mate is null)
            return;
        Player.Show(mate);
        Show(GameDataManager.ShareManager.GetShipProto(mate.PiShipId), isReady);
    }

    private void Show(ShipProto? ship, bool isReady)
    {
        Ready.Active = isReady;
        if (ship is null)
            return;
        Title.Show(ship);
        GameUtil.SetShipIcon(Ship, ship.KeyName);
    }
}
