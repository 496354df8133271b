using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;

namespace Ostrel.Client.Modes;

/// <summary>A place in the room of a fleet match: a player with the ship that he brings, or nobody yet.</summary>
public sealed class FleetMatchSeat : Component
{
    private long _playerId;

    public NamePlate Player = null!;
    public ShipTitle Ship = null!;
    public Node Taken = null!,
        Free = null!,
        Own = null!;

    public void Show(RoomPlayer? player)
    {
        _playerId = player?.Info?.Id ?? 0;
        // His own record is a menu, for which he would have to leave the room.
        Node.Need<Button>().Enabled = _playerId != 0 && _playerId != UserData.Instance.Info?.Id;
        (Taken.Active, Free.Active) = (player is not null, player is null);
        if (player?.Info is not { } profile)
            return;
        Player.Show(profile.Name ?? "", UserData.Instance.GetCurrentPlayerVipLevel(profile.VIPExperience), league: 0, profile.Id);
        if (GameDataManager.ShareManager.GetShipProto(profile.UsedShip?.PiShipId ?? 0) is { } type)
            Ship.Show(type);
        Own.Active = profile.Id == UserData.Instance.Info?.Id;
    }

    private void OnClick() => ProfilePanel.Open(_playerId);
}
