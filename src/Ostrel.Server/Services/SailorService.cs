/*
 * Handles what players do with their sailors: calling them up, placing them on ships, training
 * them and dismissing them. Each method enters world.Serve with the session and gets the player
 * from it. Recruiting fills and empties places on ships, Academy changes the sailors themselves,
 * and LoadSailor joins the two sides through world.Crew. Replies that carry a result are put
 * together here with Success set to true, so the offices must report a failure by throwing.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Crew;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>The player's crews.</summary>
public sealed class SailorService(GameWorld world)
{
    private readonly Academy _academy = world.Get<Academy>();
    private readonly Recruiting _recruiting = world.Get<Recruiting>();

    public CallUpResponse CallUp(Session caller, CallUpRequest request) =>
        world.Serve(
            caller,
            player => new CallUpResponse { Success = true, Sailor = _recruiting.CallUp(player, request.playerShipId, request.Pos) }
        );

    /// <summary>
    /// Fills a whole ship in one call, where CallUp fills the one position that the request names.
    /// </summary>
    public CallUpFullResponse CallUpFull(Session caller, long shipId) =>
        world.Serve(
            caller,
            player =>
            {
                var reply = new CallUpFullResponse { Success = true };
                // The sailors are copied into the reply's own list. If FillShip yields none, the
                // answer is still a success, with an empty list.
                reply.Sailors.AddRange(_recruiting.FillShip(player, shipId));
                return reply;
            }
        );

    public SimpleResponse Inherit(Session caller, SailorInheritRequest request) =>
        world.Serve(caller, player => _recruiting.Inherit(player, request.PlayerShipId));

    /// <summary>
    /// The arguments are evaluated in order: first the sailor is looked up, then the ship, both for
    /// this player. If either lookup throws, Assign is not called and nobody has moved.
    /// </summary>
    public SimpleResponse LoadSailor(Session caller, LoadSailorRequest request) =>
        world.Serve(
            caller,
            player =>
                world.Crew.Assign(
                    player,
                    Academy.Find(player, request.PlayerSailorId),
                    player.OwnShip(request.PlayerShipId),
                    request.EquippedPos
                )
        );

    /// <summary>
    /// The sailor is named by ship and position, not by his id as in LoadSailor.
    /// </summary>
    public SimpleResponse UnloadSailor(Session caller, UnloadSailorRequest request) =>
        world.Serve(caller, player => _recruiting.SendAshore(player, request.PlayerShipId, request.Pos));

    public SimpleResponse SetAutoSupply(Session caller, SailorAutoSupplyRequest request) =>
        world.Serve(
            caller,
            player =>
            {
                // Sets the flag directly on the player's ship record, with no office between.
                // Ships that Harbour.Research creates start with it on.
                player.OwnShip(request.PlayerShipId).SailorAutoSupply = request.AutoSupply;
            }
        );

    public SailorRecoverResponse SailorRecover(Session caller, SailorRecoverRequest request) =>
        world.Serve(
            caller,
            player =>
            {
                var reply = new SailorRecoverResponse { Success = true };
                // The reply lists the items that Dismiss returns for the sailors sent away, all of
                // them together and not sailor by sailor.
                reply.Items.AddRange(_academy.Dismiss(player, request.SailorIds));
                return reply;
            }
        );

    public ExperienceAbsorbResponse ExperienceAbsorb(Session caller, ExperienceAbsorbRequest request) =>
        world.Serve(caller, player => _academy.Absorb(player, request));

    public SimpleResponse ExchangeProficiency(Session caller, ExchangeProficiencyRequest request) =>
        world.Serve(caller, player => _academy.Practise(player, request));

    /// <summary>
    /// The id in the reply is the one that WakeTalent returns, so the client learns the outcome
    /// only from here. ResetTalent and ResetTitle answer in the same way.
    /// </summary>
    public SailorTalentWakeResponse TalentWake(Session caller, long sailor) =>
        world.Serve(caller, player => new SailorTalentWakeResponse { Success = true, TalentId = _academy.WakeTalent(player, sailor) });

    public SailorResetTalentResponse ResetTalent(Session caller, long sailor) =>
        world.Serve(caller, player => new SailorResetTalentResponse { Success = true, NewTalentId = _academy.ResetTalent(player, sailor) });

    public SimpleResponse CleanTalentResetCount(Session caller, long sailor) =>
        world.Serve(caller, player => _academy.ForgetResets(player, sailor));

    public SimpleResponse TalentUpgrade(Session caller, SailorTalentUpgradeRequest request) =>
        world.Serve(caller, player => _academy.ImproveTalent(player, request));

    public SimpleResponse Transfer(Session caller, SailorTransferRequest request) =>
        world.Serve(caller, player => _academy.ChangeJob(player, request));

    /// <summary>
    /// The id comes wrapped in a message here, while the talent calls take a bare number.
    /// </summary>
    public ResetTitleResponse ResetTitle(Session caller, ProtoInt64 sailor) =>
        world.Serve(caller, player => new ResetTitleResponse { Success = true, TitleId = _academy.ResetJob(player, sailor.Value) });

    public SimpleResponse TransferNation(Session caller, SailorTransferNationRequest request) =>
        world.Serve(caller, player => _academy.ChangeNation(player, request));
}
