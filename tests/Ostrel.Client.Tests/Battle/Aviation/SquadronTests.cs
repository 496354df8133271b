/*
 * Flies sorties from the Airfield's carrier and checks the states, hits, losses and supply of her
 * squadrons. GoToAttack takes a ship or a point and GoBack recalls; a full sortie runs from
 * TakeOff through Flying, Attacking, Returning, Landing and ReLoading to Ready. A squadron that is
 * wiped out goes to Supplying, or to Destroy when the garage is empty. PlayUntil returns how long
 * it had to play, and several tests compare that with the times in Data.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using static Orvanta.Common.Battle.PlaneState;

namespace Ostrel.Client.Tests.Battle;

public class SquadronTests
{
    [Theory]
    [InlineData("Iowa", 90, 0)]
    [InlineData("Iowa", 200, 2)]
    [InlineData("Fletcher", 90, 2)]
    public void Bombers_strike_a_ship_and_come_back_to_be_armed_again(string enemy, float heading, int gear)
    {
        using var field = new Airfield(enemy, heading: heading);
        // Carrier and target get the same gear, so with 2 the planes must also find a deck that
        // has moved.
        TestBattle.TakeHelm(field.Battle.Enemy).Stall = TestBattle.TakeHelm(field.Battle.Own).Stall = gear;
        List<PlaneState> states = [];
        field.Bombers.StateChanged.Add(plane => states.Add(plane.State));

        field.Bombers.GoToAttack(field.Battle.Enemy);
        field.Battle.PlayUntil(() => field.Bombers.State == ReLoading, seconds: 45);
        // The clock starts on entering ReLoading, so this is the time for arming alone.
        double armed = field.Battle.PlayUntil(() => !field.Bombers.AmmunitionExhausted);

        // The whole list is compared, so a state that is skipped, repeated or out of order fails.
        Assert.Equal([TakeOff, Flying, Attacking, Returning, Landing, ReLoading, Ready], states);
        Assert.Equal(field.Bombers.Data.Loading, armed, tolerance: 0.1);
        Assert.Contains(BattleAttackType.plane_bomb, field.Hits);
    }

    [Theory]
    [InlineData(90, 0, 0)]
    [InlineData(90, 2, 0)]
    [InlineData(90, 2, 180)]
    [InlineData(0, 2, 90)]
    [InlineData(160, 2, 250)]
    public void Torpedoes_meet_a_ship_on_a_steady_course_from_any_side(float heading, int gear, float run)
    {
        using var field = new Airfield(at: new Vector3(0, 0, 400), heading: heading);
        TestBattle.TakeHelm(field.Battle.Enemy).Stall = gear;
        // Half a minute lets her reach a steady speed, on which the aim ahead of her depends.
        field.Battle.Play(30);

        field.Torpedoes.GoToAttack(field.Battle.Enemy);
        // Set after the order, as a turn from +Z: 0 runs towards +Z, 90 towards +X, 180 back
        // towards the carrier.
        field.Torpedoes.FireDirection = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, run));
        field.Battle.PlayUntil(() => field.Torpedoes.State == Returning);
        // The planes turn back once they have dropped, so the torpedoes still need time to reach
        // her.
        field.Battle.Play(12);

        Assert.InRange(field.Hits.Count(hit => hit == BattleAttackType.plane_torpedo), 2, 4);
    }

    /// <summary>
    /// Torpedoes lie 4 degrees apart, centred for the full squadron: four give -6, -2, 2 and 6.
    /// With two planes lost the others keep their places, -6 and -2, and do not close up to the
    /// middle.
    /// </summary>
    [Theory]
    [InlineData(4, 4, new float[] { -6, -2, 2, 6 })]
    [InlineData(4, 2, new float[] { -6, -2 })]
    [InlineData(1, 1, new float[] { 0 })]
    public void The_fan_lies_along_the_way_to_the_point_when_no_direction_is_given(int size, int alive, float[] headings)
    {
        using var field = new Airfield();
        field.Battle.Own.SetShipPropertyValue(ShipPropertyId.AirplaneTeamSize, size);
        field.LeavePlanes(field.Torpedoes, alive);
        // Straight towards -X from the deck, which is heading 270; the fan is measured against
        // that.
        Vector3 point = field.Torpedoes.DeckPoint.Position - Vector3.UnitX * 300;

        field.Torpedoes.GoToAttack(point);
        field.Battle.PlayUntil(() => field.Torpedoes.State == Returning);

        List<LSTorpedo> fan = FiringRange.Flying<LSTorpedo>();
        Assert.Equal(headings, fan.Select(torpedo => MathF.Round(Angles.Difference(270, torpedo.Node.LocalAngles.Y))).Order());
        Assert.All(fan, torpedo => Assert.Equal(point.X, torpedo.LaunchPosition.X, tolerance: 1f));
    }

    [Fact]
    public void No_order_near_the_carrier_leaves_a_squadron_circling()
    {
        using var field = new Airfield(at: new Vector3(900, 0, 900));
        // A fixed seed gives the same orders in each run, so a failure can be repeated.
        var random = new Random(5);
        Vector3 Near() => new(random.Next(-70, 70), 0, random.Next(-30, 130));

        for (int sortie = 0; sortie < 12; sortie++)
        {
            foreach (GamePlane plane in field.Deck.Planes)
            {
                (plane as GameTorpedoPlane)?.FireDirection = Near();
                plane.GoToAttack(Near());
            }
            // The limit of 50 seconds is the real check: a squadron that circles does not get back
            // in time.
            field.Battle.PlayUntil(() => field.Deck.Planes.All(plane => plane.OnCarrier), seconds: 50);
            field.Battle.PlayUntil(() => field.Deck.Planes.All(plane => plane.State == Ready));
        }
    }

    [Fact]
    public void A_squadron_that_turns_back_with_its_weapons_is_ready_as_soon_as_it_has_landed()
    {
        using var field = new Airfield();
        field.Bombers.GoToAttack(field.Battle.Enemy);
        field.Bombers.GoBack();
        // A recall during TakeOff has no effect, so it has to be given again once they fly.
        Assert.Equal(TakeOff, field.Bombers.State);
        field.Battle.PlayUntil(() => field.Bombers.State == Flying);

        field.Bombers.GoBack();
        field.Battle.PlayUntil(() => field.Bombers.State == Landing);

        // From Landing to Ready only LandTime passes; any arming would make it longer.
        Assert.Equal(field.Bombers.Data.LandTime, field.Battle.PlayUntil(() => field.Bombers.State == Ready), tolerance: 0.1);
    }

    [Fact]
    public void A_target_that_slips_out_of_sight_is_attacked_where_it_was_last_seen()
    {
        using var field = new Airfield(at: new Vector3(0, 0, 900));
        field.Bombers.GoToAttack(field.Battle.Enemy);

        field.KeepsEnemySpotted = false;
        // The order outlives the loss of the target: TargetShip becomes null, while TargetPosition
        // keeps the place where she was last seen.
        field.Battle.PlayUntil(() => field.Bombers.TargetShip is null, seconds: 6);
        Assert.Equal(900, field.Bombers.TargetPosition.Z, tolerance: 1f);

        // Nothing else spots her now, so she reappears when the bombers come near, and the next
        // line checks at what distance.
        field.Battle.PlayUntil(() => field.Battle.Enemy.Visible);
        Assert.InRange(900 - field.Bombers.Node.Position.Z, 30, 120);
    }

    [Fact]
    public void Flak_costs_planes_which_the_garage_replaces_one_for_one_until_it_is_empty()
    {
        using var field = new Airfield(hasFlak: true);
        // All planes she has, in the air and in the garage. Each loss must come off this sum, and
        // replacing only moves planes from one part to the other.
        GamePlane bombers = field.Bombers;
        (int planes, int lost) = (bombers.Data.TeamPlanes + field.Garage(bombers), 0);
        field.Battle.Manager.PlaneDamaged.Add(damage => lost += damage.DestroyedPlanes);

        for (int sortie = 0; sortie < 30 && bombers.State != Destroy; sortie++)
        {
            Assert.Equal(planes - lost, bombers.Data.TeamAlivePlanes + field.Garage(bombers));
            // At the start of each sortie every plane left is whole, with no damage carried over.
            Assert.Equal(bombers.Data.TeamAlivePlanes * (int)bombers.Data.MaxDurability, bombers.Data.TeamDurability);
            // The point lies 40 beyond the enemy, which leads the squadron over her flak.
            bombers.GoToAttack(field.Battle.Enemy.Node.Position + Vector3.UnitZ * 40);
            field.Battle.PlayUntil(() => bombers.State is Ready or Destroy, seconds: 120);
        }

        Assert.Equal((Destroy, planes), (bombers.State, lost));
    }

    [Fact]
    public void A_squadron_that_is_wiped_out_is_supplied_at_once_and_a_status_shortens_the_wait()
    {
        using var field = new Airfield();
        int spare = field.Garage(field.Bombers);
        field.Bombers.GoToAttack(field.Battle.Enemy);
        field.Battle.Play(6);

        field.LeavePlanes(field.Bombers, 0);
        // The four planes leave the garage at the moment of the loss; only the wait for them is
        // still ahead.
        Assert.Equal((Supplying, 4, spare - 4), (field.Bombers.State, field.Bombers.Data.TeamAlivePlanes, field.Garage(field.Bombers)));

        // Stops with 20 seconds left. The status with 25 then takes a quarter off, which leaves
        // the 15 checked below.
        field.Battle.Play(field.Bombers.Data.SupplyTime - 20);
        field.Battle.Manager.AddBuffs(field.Battle.Own.playerId, [new() { BuffStatus = BuffStatus.buff_svr_revenge, Data = { 25 } }]);
        Assert.Equal(15, field.Battle.PlayUntil(() => field.Bombers.State == Ready), tolerance: 0.1);
    }

    [Fact]
    public void Enemy_planes_show_only_within_radar_range_and_end_with_their_carrier()
    {
        using var field = new Airfield("Essex", new Vector3(0, 0, 900), heading: 180);
        GameShip enemy = field.Battle.Enemy;
        GamePlane raid = enemy.Node.Need<CarrierPlaneController>().Planes[^1];
        // Without this the player's own flak could shoot the raid down before it is seen.
        field.Battle.Own.Node.Need<ShipAntiAircraftController>().Enabled = false;

        raid.GoToAttack(field.Battle.Own);
        field.Battle.PlayUntil(() => raid.Visible);
        // The player's carrier is at the origin, so the length is the distance. A scan range of 10
        // and a HideRate of 0.2 would give 10 * 30 * 0.8 = 240.
        Assert.Equal(field.Battle.Own.AirplaneScanRange * 30 * (1 - raid.Data.HideRate), raid.Node.Position.Length(), tolerance: 6);

        field.Battle.Manager.OnPVEShipSunk(enemy.playerId);
        field.Battle.Play(1);
        // The radar must also let go of the raid, or it would stay locked on planes that no longer
        // exist.
        Assert.Equal((Destroy, false, null), (raid.State, raid.Visible, field.Battle.Own.Radar.lockTargetPlane));
    }
}
