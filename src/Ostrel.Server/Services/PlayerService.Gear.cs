/*
 * Brings the calls about accessories to GearOffice, with the player that world.Serve finds for the
 * session. Requests name accessories by id, and where the office returns the changed accessory,
 * the reply is wrapped around it here.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Gear;

namespace Ostrel.Server.Services;

/// <remarks>Accessories.</remarks>
public sealed partial class PlayerService
{
    private readonly GearOffice _gear = world.Get<GearOffice>();

    public SimpleResponse SetShipInuseAccessory(Session caller, SetShipAccessoryRequest request) =>
        world.Serve(caller, player => _gear.Fit(player, request));

    /// <summary>
    /// Merge gets the ids as they were sent, with no check for repeated ones at this point.
    /// </summary>
    public ComposeAccessoryResponse ComposeAccessory(Session caller, Ints accessories) =>
        world.Serve(caller, player => _gear.Merge(player, accessories.Values));

    public SimpleResponse RecoverAccessory(Session caller, Ints accessories) =>
        world.Serve(caller, player => _gear.Recycle(player, accessories.Values));

    /// <summary>
    /// A request without an accessory is passed on as id 0, so Improve has to cope with an id that
    /// the client never named. Success is set whenever Improve returns.
    /// </summary>
    public UpgradePlayerAccessoryResponse UpgradeAccessory(Session caller, UpgradePlayerAccessoryRequest request) =>
        world.Serve(
            caller,
            player => new UpgradePlayerAccessoryResponse
            {
                Success = true,
                Accessory = _gear.Improve(player, request.Accessory?.Id ?? 0, request.TargetLevel),
            }
        );

    /// <summary>
    /// Of the accessory that the client sends only the id is used, so its level or other values
    /// there cannot influence the reset.
    /// </summary>
    public ResetPlayerAccessoryResponse ResetAccessory(Session caller, PlayerAccessory accessory) =>
        world.Serve(caller, player => new ResetPlayerAccessoryResponse { Success = true, Accessory = _gear.Reset(player, accessory.Id) });

    public SimpleResponse UpgradePrecisionPartsBox(Session caller) => world.Serve(caller, _gear.EnlargePartsBox);
}
