using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Server.Services;

/// <remarks>This part is about the player's ships.</remarks>
public sealed partial class PlayerService
{
    public SimpleResponse SetEquipedShip(Session caller, long shipId) => world.Serve(caller, player => world.Harbour.Equip(player, shipId));
}
