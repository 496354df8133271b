/*
 * Plays whole matches with two client games and a server and checks that a squadron stays the same
 * everywhere, through a sortie with losses and through a cut connection. Both games log in, board
 * and press to battle before either waits in ReachFight. Orders go to own, the pilot's object;
 * copy, the object with the same PlaneId in the other game, has to follow. Which game is in charge
 * of the squadron shows in identity.isMine.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Battle;

public class CarrierMatchTests
{
    [Fact]
    public void A_sortie_its_loss_and_its_supply_are_the_same_on_both_clients_and_the_server()
    {
        using var pilot = new PlayedGame();
        PlayedGame watcher = pilot.AnotherGame();
        foreach (PlayedGame game in new[] { pilot, watcher })
        {
            game.LogIn();
            game.Board("Essex");
        }
        pilot.PressToBattle();
        watcher.PressToBattle();
        Match match = pilot.ReachFight();
        Assert.Same(match, watcher.ReachFight());
        // The robots are stopped in both games, so that none of them interferes with the sortie.
        foreach (PlayedGame game in new[] { pilot, watcher })
            game.Battle!.StopBehaviorTreeTick();
        Seat seat = match.Seats.First(seat => seat.Id == pilot.PlayerId);
        var own = (GameTorpedoPlane)pilot.Engine.Singles.Need<CarrierControlPanel>().currentControlPlane!;
        GamePlane copy = watcher.Battle!.GetGamePlane(own.PlaneId)!;
        // Counted before the sortie, as the base for the one plane that the supply must take.
        int spare = seat.Ship.GetPlanesFromGarage(own.PlaneType);
        List<LSTorpedo> seen = [];
        // Collects launches in the watcher's game, so the later count proves that the torpedoes
        // appeared there and not only for the pilot.
        watcher.Engine.Singles.Need<ProjectilesContainer>().TorpedoLaunched.Add(seen.Add);

        void FlyUntil(PlaneState state)
        {
            // Gives up after 600 steps of 0.1, a minute of play, so a state that never comes ends
            // in the assertion below.
            for (int i = 0; i < 600 && own.State != state; i++)
            {
                // The server would hold the games to real time.
                pilot.Battle!.StopPacing();
                watcher.Battle!.StopPacing();
                pilot.Play(0.1, frameLength: 0.1);
            }
            Assert.Equal(state, own.State);
            pilot.PlayUntil(() => copy.State == state);
        }

        pilot.Enter();
        // Too far to arrive before the flak has done its work.
        own.GoToAttack(own.Carrier.Node.Position + own.Carrier.Node.Forward * 600);
        FlyUntil(PlaneState.Flying);
        pilot.PlayUntil(() => Vector3.Distance(own.Body.Position, copy.Body.Position) < 3);

        // A flak hit made by hand, in the name of a ship on the other side that has three
        // AntiGunDatas.
        var burst = new PlaneUnderAttack
        {
            AttackType = BattleAttackType.s_antiaircraft_gun,
            AttackPlayerId = match.Seats.First(other => other.Side != seat.Side && other.Ship.AntiGunDatas.Count == 3).Id,
            UnderAttackPlayerId = seat.Id,
            UnderAttackObjectId = own.PlaneId,
            Data = { 0 },
        };
        // One burst at a time: the next goes out only after the last has lowered the durability.
        // Sent all at once they could cost more than the single plane that the checks below count
        // on.
        while (own.Data.TeamAlivePlanes == own.Data.TeamPlanes)
        {
            int before = own.Data.TeamDurability;
            pilot.Battle!.Reports.Send(HawserPacket.Packet.PlaneUnderAttack, burst);
            pilot.PlayUntil(() => own.Data.TeamDurability < before);
        }
        own.GoToAttack(own.Body.Position + own.Body.Forward * 150);
        FlyUntil(PlaneState.Returning);
        // One torpedo for each plane left after the loss.
        Assert.Equal(3, seen.Count(torpedo => torpedo.WeaponLauncherId == own.PlaneId));

        FlyUntil(PlaneState.Supplying);
        // Pilot, watcher and server must agree on a full squadron and on a garage that holds one
        // plane fewer.
        Assert.All(
            [own.Data, copy.Data, seat.Data.GetPlaneData(own.PlaneId)!],
            data => Assert.Equal((data.MaxTeamDurability, spare - 1), (data.TeamDurability, data.Ship.GetPlanesFromGarage(data.Type)))
        );

        // Whoever takes the carrier over goes on with her squadrons.
        pilot.Battle!.Leave();
        watcher.PlayUntil(() => copy.identity.isMine);
    }

    [Fact]
    public void A_squadron_flies_on_while_its_player_is_cut_off_and_obeys_him_again_afterwards()
    {
        using var pilot = new PlayedGame();
        pilot.Logged.ExpectLostLink();
        using Cable cable = pilot.LogInByCable();
        pilot.Board("Essex");
        PlayedGame other = pilot.AnotherGame();
        other.LogIn();
        other.Board("Essex");
        pilot.PressToBattle();
        other.PressToBattle();
        pilot.ReachFight();
        other.ReachFight();
        pilot.Enter();
        GamePlane own = pilot.Engine.Singles.Need<CarrierControlPanel>().currentControlPlane!;
        own.GoToAttack(own.Carrier.Node.Position + own.Carrier.Node.Forward * 600);
        GamePlane copy = other.Battle!.GetGamePlane(own.PlaneId)!;
        // The link is cut only when the copy is flying, so the other game takes over a squadron in
        // the air.
        pilot.PlayUntil(() => copy.State == PlaneState.Flying);

        cable.Cut();
        other.PlayUntil(() => copy.identity.isMine);
        // Stopped after the takeover, so that from here no behaviour tree gives the squadron new
        // orders.
        other.Battle!.StopBehaviorTreeTick();
        Vector3 lost = copy.Body.Position;
        other.PlayUntil(() => Vector3.Distance(lost, copy.Body.Position) > 20);
        cable.Mend();
        // Both halves are needed: for a time both games, or neither, could hold the squadron.
        pilot.PlayUntil(() => own.identity.isMine && !copy.identity.isMine);

        // The pilot's old object must still be the registered one, or his panel would command a
        // squadron that is no longer in the battle.
        Assert.Same(own, pilot.Battle!.GetGamePlane(own.PlaneId));
        Assert.InRange(Vector3.Distance(own.Body.Position, copy.Body.Position), 0, 15);
        own.GoBack();
        // The copy turning back proves that the pilot's order gets through again, which regained
        // ownership alone would not show.
        pilot.PlayUntil(() => copy.State == PlaneState.Returning);
        pilot.PlayUntil(() => own.OnCarrier && copy.OnCarrier);
    }
}
