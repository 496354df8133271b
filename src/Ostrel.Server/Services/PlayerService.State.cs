using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Live;
using Ostrel.Server.Rooms;
using Ostrel.Server.Teams;

namespace Ostrel.Server.Services;

/// <remarks>What the player owns.</remarks>
public sealed partial class PlayerService
{
    private const int PortScene = 101,
        TeamScene = 103,
        RoomScene = 106;

    public PlayerShips GetPlayerShips(Session caller) => world.Serve(caller, player => player.Get<PlayerShips>());

    public PlayerItems GetPlayerItems(Session caller) => world.Serve(caller, player => player.Get<PlayerItems>());

    public PlayerSailors GetPlayerSailors(Session caller) => world.Serve(caller, player => player.Get<PlayerSailors>());

    public PlayerAccessories GetPlayerAccessories(Session caller) => world.Serve(caller, player => player.Get<PlayerAccessories>());

    public PlayerInfo GetPlayerInfo(Session caller) => world.Serve(caller, player => player.Info);

    public SimpleResponse EnterScene(Session caller, int scene) =>
        world.Serve(
            caller,
            player =>
            {
                // Friends read when he was last here, not when he came.
                (player.Info.SceneId, player.Info.LastLoginTime) = (scene, world.Clock.UnixNow);
                if (scene != RoomScene)
                    world.Get<RoomOffice>().Leave(player.Id);
                if (scene is not (PortScene or TeamScene))
                    world.Get<TeamOffice>().Desert(player);
            }
        );

    /// <summary>The player has reached the hub.</summary>
    public SimpleResponse Ready(Session caller) =>
        world.Serve(
            caller,
            player =>
            {
                // Whoever closed the game at sea is in port again.
                (player.Info.Online, player.Info.SceneId) = (true, PortScene);
                Marquee.Tell(player, MarqueeType.MarqueeGm, "marquee_welcome");
                reports.Repeat(player, battle: 0);
                world.Get<Matches>().RepeatGo(player);
            }
        );

    /// <summary>Web pages are open to all: where the tables name none, the game offers none.</summary>
    public bool H5_SpecialDeal() => true;

    /// <summary>No push service is connected, so there is nothing to remember.</summary>
    public SimpleResponse UpdatePushToken() => new() { Success = true };
}
