/*
 * Works the carrier's panel by key and mouse and checks the top view, the aiming, the direction of
 * the run and the refusal of orders. M opens and closes the top view, Space sends the chosen
 * squadron to the aim point, the number keys choose one and F calls it back. Hands needs the
 * battle of the Airfield, so the field is built first. AimAt is how most tests bring the aim point
 * to a place in the world.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public sealed class CarrierPanelTests : IDisposable
{
    private readonly Airfield _field = new();
    private readonly Hands _hands;

    public CarrierPanelTests() => _hands = new Hands(_field.Battle);

    private TestBattle Battle => _field.Battle;

    /// <summary>
    /// Looked up at each use, because one test starts a new battle and must not go on with the
    /// panel from before.
    /// </summary>
    private CarrierControlPanel Panel => Battle.Engine.Singles.Need<CarrierControlPanel>();

    public void Dispose() => _field.Dispose();

    [Fact]
    public void The_top_view_opens_ahead_of_the_carrier_and_gives_the_camera_back()
    {
        Vector3 eye = Battle.Eye.Node.Position;
        // Outside the top view Space must not send anyone, hence the squadron still Ready.
        Press(Key.Space);
        Assert.Equal(PlaneState.Ready, _field.Torpedoes.State);

        Press(Key.M);
        Battle.Play(2);
        // The carrier lies at the origin heading for +Z, so the view opens 32 ahead of her.
        Assert.InRange(Vector3.Distance(new Vector3(0, 0, 32), Panel.AimPoint.Position), 0, 0.6);
        Press(Key.M);
        Battle.Play(0.1);
        Assert.InRange(Vector3.Distance(eye, Battle.Eye.Node.Position), 0, 1);
    }

    [Fact]
    public void Panning_stops_at_the_edge_of_the_map_and_planes_are_not_sent_against_land()
    {
        Battle.Start(new SkirmishSetup("TwinIslands", ["Essex"], ["Iowa"]) { RobotsThink = false });
        SeaMap map = Battle.Engine.Singles.Need<SeaMap>();
        Press(Key.M);

        // Far more than any map needs, so the aim point can stop only because it is held at the
        // corner, X 0 and Z map.Size.Y.
        Battle.MoveMouse(-100_000, 100_000);
        Battle.Play(2);
        Assert.InRange(Vector3.Distance(new Vector3(0, 0, map.Size.Y), Panel.AimPoint.Position), 0, 0.6);

        // Takes the highest of 200 points along the middle line of the map, which finds land
        // without fixed coordinates.
        AimAt(Enumerable.Range(0, 200).Select(i => new Vector3(i * map.Size.X / 200, 0, map.Size.Y / 2)).MaxBy(map.HeightAt));
        Press(Key.Space);
        Assert.Equal(PlaneState.Ready, _field.Torpedoes.State);
    }

    [Fact]
    public void A_take_off_keeps_the_deck_busy_and_orders_go_to_the_chosen_squadron()
    {
        Press(Key.M);
        // Ten units beside the enemy still counts as aiming at her; the 25 used further down does
        // not, and the order then goes to the bare point.
        AimAt(Battle.Enemy.Node.Position + Vector3.UnitX * 10);
        Press(Key.Space);
        Assert.Equal(Battle.Enemy, _field.Torpedoes.TargetShip);

        // The number keys follow the order of the squadrons on deck: index 0 is Key.One, index 1
        // Key.Two.
        Press(Key.One + _field.Deck.Planes.IndexOf(_field.Bombers));
        Press(Key.Space);
        // The torpedo planes are still taking off, so the bombers cannot start yet.
        Assert.Equal(PlaneState.Ready, _field.Bombers.State);

        AimAt(Battle.Enemy.Node.Position + Vector3.UnitX * 25);
        Battle.Play(1);
        Press(Key.Space);
        Assert.Equal((PlaneState.TakeOff, null), (_field.Bombers.State, _field.Bombers.TargetShip));
        Assert.Equal(25, _field.Bombers.TargetPosition.X, tolerance: 1f);

        Battle.PlayUntil(() => _field.Bombers.State == PlaneState.Flying);
        Press(Key.F);
        // Only the chosen squadron turns back; the other flies on.
        Assert.Equal((PlaneState.Returning, PlaneState.Flying), (_field.Bombers.State, _field.Torpedoes.State));

        // It has its bombs, so no time for arming shows on its button.
        Battle.PlayUntil(() => _field.Bombers.State == PlaneState.Ready);
        Battle.Play(0.1);
        Press(Key.Space);
        Assert.Equal(PlaneState.TakeOff, _field.Bombers.State);
    }

    [Fact]
    public void The_right_button_swings_the_torpedo_run_and_leaves_the_view_where_it_is()
    {
        Press(Key.M);
        AimAt(Battle.Enemy.Node.Position);
        Press(Key.Space);
        Vector3 aim = Panel.AimPoint.Position;
        Assert.InRange(Angles.Between(Vector3.UnitZ, _field.Torpedoes.FireDirection), 0, 1);

        // The button is held for three frames without motion, then the mouse moves 30 to the left
        // in each of the other 27. The run swings from +Z to -X.
        for (int frame = 0; frame < 30; frame++)
        {
            Battle.Engine.Input.Update([], keysDown: [Key.MouseRight], motion: new Vector2(frame < 3 ? 0 : -30, 0));
            Battle.Play(1.0 / 60);
        }

        Assert.InRange(Angles.Between(-Vector3.UnitX, _field.Torpedoes.FireDirection), 0, 1);
        Assert.InRange(Vector3.Distance(aim, Panel.AimPoint.Position), 0, 0.1);
    }

    [Fact]
    public void With_a_free_mouse_the_run_is_dragged_by_its_handle()
    {
        Press(Key.M);
        AimAt(Battle.Enemy.Node.Position);
        Screen screen = GameScene.Instance!.Screen;
        Vector2 handle = screen.ToWindow(Panel.AimPoint.Pivot.Pivot.Node.Position.AsVector2()),
            east = screen.ToWindow(new Vector2(400, 0));

        // The pointer rests on the handle, presses, is dragged to one unit short of the goal and
        // then onto it. Left Control keeps the mouse free in every frame.
        foreach (
            (Vector2 at, bool isDown) in new[]
            {
                (handle, false),
                (handle, false),
                (handle, true),
                (east + Vector2.UnitY, true),
                (east, true),
            }
        )
        {
            Battle.Engine.Input.Update([new PointerState(0, at, isDown)], keysDown: [Key.LeftControl]);
            Battle.Play(1.0 / 60);
        }

        // With the handle pulled to the east the run points west, through the aim point.
        Assert.InRange(Angles.Between(-Vector3.UnitX, Panel.AimPoint.Pivot.GetDirection()), 0, 2);
    }

    [Fact]
    public void An_order_to_a_squadron_without_planes_is_refused_in_words()
    {
        // The garage has to be empty before the planes are lost, or the squadron would be supplied
        // instead of ending in Destroy.
        Battle.Own.ShipData!.PlanesInGarage[_field.Torpedoes.PlaneType] = 0;
        Press(Key.M);
        _field.LeavePlanes(_field.Torpedoes, 0);
        Assert.Equal((PlaneState.Destroy, _field.Torpedoes), (_field.Torpedoes.State, Panel.currentControlPlane));

        Press(Key.Space);
        Battle.Play(0.1);

        Assert.Contains(Localized.Text("squadron_is_lost"), Battle.Shown("InfoLines/Lines").Texts());
    }

    [Fact]
    public void Sinking_ends_the_top_view()
    {
        Press(Key.M);
        Battle.Play(1);

        Battle.Manager.OnPVEShipSunk(Battle.Own.playerId);
        Battle.Play(0.5);

        Assert.False(Panel.isCarrierView || Battle.Rig.IsCarrierView);
        // The top view looks from high above, so a low eye shows that the camera has come back
        // down.
        Assert.InRange(Battle.Eye.Node.Position.Y, 0, 30);
    }

    [Fact]
    public void Squadrons_in_the_top_view_allocate_nothing()
    {
        Press(Key.M);
        AimAt(Battle.Enemy.Node.Position);
        Press(Key.Space);
        // Lets the view open and the squadron get under way first, so that their one-time costs
        // stay out of the measurement.
        Battle.Play(5);

        // The least of six runs leaves out chance allocations. The limit for half a second is 720,
        // not strictly zero.
        Assert.InRange(Allocations.Least(runs: 6, () => Battle.Play(0.5)), 0, 30 * 24);
    }

    private void Press(Key key) => _hands.Press(key);

    /// <summary>
    /// Finds the scale by trial: it moves the mouse by 10, sees how far the aim point went along X
    /// and scales the rest of the way. If 10 moved it by 5, the factor is 2, and 40 still to go
    /// takes 80. The same factor serves for Z. The trial needs room towards +X, and the pauses let
    /// the view settle before each reading.
    /// </summary>
    private void AimAt(Vector3 point)
    {
        Battle.Play(1);
        Vector3 before = Panel.AimPoint.Position;
        Battle.MoveMouse(10);
        Battle.Play(1);
        Vector3 way = (point - Panel.AimPoint.Position) * (10 / (Panel.AimPoint.Position.X - before.X));
        Battle.MoveMouse(way.X, way.Z);
        Battle.Play(1.5);
    }
}
