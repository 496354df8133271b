/*
 * Serves everything to do with opening boxes. PackageOffice handles ordinary boxes, their pools
 * and refills, WheelChoices the choice for a wheel, and BattleDay the boxes of battles. These are
 * fetched from the world at each call, not held in fields. Two calls are answered from the
 * player's own stored records without an office: the last reply and the counts of openings.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Packages;

namespace Ostrel.Server.Services;

/// <remarks>Opening boxes.</remarks>
public sealed partial class PlayerService
{
    public OpenPackageResponse OpenPackage(Session caller, OpenPackageReq request) =>
        world.Serve(caller, player => world.Get<PackageOffice>().Open(player, request));

    /// <summary>The reply to the player's latest opening, for when he never saw it.</summary>
    public OpenPackageResponse GetLastOpenedPackage(Session caller) => world.Serve(caller, player => player.Get<OpenPackageResponse>());

    /// <summary>
    /// The box is named by its id, and the reply has the same type as that of an opening.
    /// </summary>
    public OpenPackageResponse ReceivePackageAccumalateRewards(Session caller, long box) =>
        world.Serve(caller, player => world.Get<PackageOffice>().RewardOpenings(player, box));

    public OpenPackageResponse SetOptionalWheelPackage(Session caller, SetOptionalWheelPackageRequest request) =>
        world.Serve(caller, player => world.Get<WheelChoices>().Choose(player, request));

    /// <summary>
    /// The number is an index that BattleDay interprets, not the id of a package as in
    /// OpenPackage's neighbours.
    /// </summary>
    public OpenPackageResponse OpenBattleBox(Session caller, ProtoInt64 index) =>
        world.Serve(caller, player => world.Get<BattleDay>().OpenBox(player, index.Value));

    public LotteriesConfigResponse GetPackageLotteryConfig(Session caller, long pool) =>
        world.Serve(caller, player => world.Get<PackageOffice>().PoolOf(player, pool));

    public OpenPackageResponse ResetRandomLimitedPackage(Session caller, long box) =>
        world.Serve(caller, player => world.Get<PackageOffice>().Refill(player, box));

    public OpenPackageInfo GetTargetPackageOpenTimes(Session caller, long box) =>
        world.Serve(caller, player => world.Get<PackageOffice>().Peek(player, box));

    /// <param name="box">0 for all that the player ever opened.</param>
    public PackageOpenTimesResponse GetPackageOpenTimes(Session caller, long box) =>
        world.Serve(
            caller,
            player =>
            {
                // A new reply is filled, so that narrowing it to one box leaves the player's
                // stored list whole.
                var records = new PackageOpenTimesResponse();
                // With records for boxes 3 and 7, asking for 7 gives one record and asking for 5
                // gives none, which is an empty reply and not an error.
                records.OpenInfo.AddRange(
                    player.Get<PackageOpenTimesResponse>().OpenInfo.Where(record => box == 0 || record.PackageId == box)
                );
                return records;
            }
        );
}
