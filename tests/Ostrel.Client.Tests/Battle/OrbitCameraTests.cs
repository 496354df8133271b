/*
 * Checks where the orbit camera comes to rest after swipes, walls, turns, the view from above and
 * a shake. The controller sits on the "Subject" node at the origin and moves the separate "Eye"
 * node, whose undisturbed place is 12 units behind, at (0, 0, -12). Each test changes one input,
 * then AssertComesTo plays on until the motion has settled and compares the eye's position.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public sealed class OrbitCameraTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly Node _eye;
    private readonly CameraController _orbit;

    public OrbitCameraTests()
    {
        _engine.Ui.WindowSize = new Vector2(1000, 500);
        _eye = new Node("Eye").Add<Camera>().Node;
        _orbit = new Node("Subject").Add<CameraController>(orbit => (orbit.target, orbit.targetHeight) = (_eye, 0));
        _engine.Play(seconds: 0.1);
    }

    public void Dispose() => _engine.Dispose();

    /// <summary>
    /// A swipe of 250 across the 1000 wide window turns the view by 90 degrees, and one of -400 in
    /// height stops at a pitch of 80. The swipe that begins at x 240 changes nothing.
    /// </summary>
    [Theory]
    [InlineData(600, 250, 0, 0, 90)]
    [InlineData(600, 0, -400, 80, 0)]
    [InlineData(240, 250, -100, 0, 0)]
    public void A_swipe_turns_the_view_within_its_limits_unless_it_begins_on_the_left(float x, float dx, float dy, float pitch, float yaw)
    {
        var swipe = new Swipe(new Vector2(x, 250), default, new Vector2(dx, dy));
        _engine.Input.Gestures.SwipeStarted.Raise(swipe);
        _engine.Input.Gestures.Swiped.Raise(swipe);

        AssertComesTo(Vector3.Transform(new Vector3(0, 0, -12), Angles.ToRotation(pitch, yaw)));
    }

    [Fact]
    public void The_camera_stays_before_the_nearest_wall_of_its_layers()
    {
        // The box reaches one unit each way, so the wall at -6 has its near face at -5 and holds
        // the eye at -4.9. The box around the subject and the one beside the line of sight do not
        // count.
        Mesh box = new Mesh { Positions = [-Vector3.One, Vector3.One] }.Changed();
        (Vector3, int)[] walls = [(default, 0), (new(0, 0, -9), 0), (new(0, 0, -6), 1), (new(3, 0, -3), 0)];
        foreach ((Vector3 at, int layer) in walls)
            new Node("Wall") { Position = at, Layer = layer }
                .Add<MeshView>()
                .Mesh = box;
        AssertComesTo(new Vector3(0, 0, -4.9f));

        // The value is a mask: 1 admits layer 0 alone, so the wall at -9 with its face at -8 now
        // decides.
        _orbit.collisionLayers = 1;
        AssertComesTo(new Vector3(0, 0, -7.9f));
    }

    [Fact]
    public void The_view_turns_to_a_point_swings_behind_rises_and_shakes_and_each_time_comes_to_rest()
    {
        _orbit.LookatPoint(new Vector3(-50, 0, 0));
        AssertComesTo(new Vector3(12, 0, 0));

        _orbit.autoRotateToRear = true;
        _orbit.SetAutoRotate(true);
        AssertComesTo(new Vector3(0, 0, -12));

        _orbit.SetIsGodPerspective(true);
        AssertComesTo(new Vector3(0, 100, 0));

        _orbit.SetIsGodPerspective(false);
        _orbit.ShakeCamera();
        AssertComesTo(new Vector3(0, 0, -12));
    }

    private void AssertComesTo(Vector3 place)
    {
        _engine.Play(seconds: 4);
        Assert.True(Vector3.Distance(place, _eye.Position) < 0.02f, $"{_eye.Position} is not {place}");
    }
}
