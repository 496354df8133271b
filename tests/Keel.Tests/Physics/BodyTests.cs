/*
 * Lets single bodies move under forces and compares them with motion worked out by hand. Forces
 * are applied from a Stepper's Each, so they act in the physics steps, while Engine.Play advances
 * the time. The tests also cover how a node's pose relates to its body's, both within steps and
 * between frames.
 */
using System.Numerics;

namespace Keel.Tests;

public class BodyTests : PhysicsScene
{
    [Fact]
    public void A_floating_body_at_rest_stays_at_rest()
    {
        Physics.Gravity = new Vector3(0, -10, 0);
        Body body = Crate(default);
        body.Mass = 500;
        // At height 0 the lift is 10,000 * 0.5 = 5,000, exactly the weight of 500 * 10. It grows
        // as the body sinks and shrinks as it rises.
        body.Node.Add<Stepper>().Each = () => body.AddForce(Vector3.UnitY * 10_000 * (0.5f - body.Node.Position.Y));

        Engine.Play(10);

        Near(default, body.Position);
    }

    [Fact]
    public void A_force_beside_the_centre_of_mass_turns_the_body_about_it_no_faster_than_the_limit()
    {
        Body body = Crate(default);
        (body.CentreOfMass, body.MaxAngularVelocity, body.Frozen) = (Vector3.UnitZ, 0.5f, FrozenAxes.Position);
        body.Node.Add<Stepper>().Each = () => body.AddForceAt(body.Node.Right * 100, body.WorldCentreOfMass + body.Forward);

        // At the limit of 0.5 radians a second, pi seconds make a quarter turn, from +Z to +X. The
        // centre of mass stays at (0, 0, 1), so the body's origin swings round to (-1, 0, 1).
        Engine.Play(MathF.PI);

        Near(Vector3.UnitX, body.Forward, 0.02f);
        Near(new Vector3(-1, 0, 1), body.Position, 0.02f);
    }

    [Fact]
    public void Frames_see_even_motion_and_steps_see_the_true_pose()
    {
        Body body = Crate(default, velocity: Vector3.UnitX * 6);
        float worstInStep = 0;
        // Within a step the node must show the body's exact position, not one smoothed for
        // drawing.
        body.Node.Add<Stepper>().Each = () => worstInStep = MathF.Max(worstInStep, Vector3.Distance(body.Position, body.Node.Position));
        Engine.Play(0.1);

        for (int i = 0; i < 30; i++)
        {
            float before = body.Node.Position.X;
            Engine.Play(1.0 / 60);
            // Speed 6 over a sixtieth of a second is 0.1, in every frame alike.
            Assert.Equal(0.1f, body.Node.Position.X - before, 0.001f);
        }
        Assert.Equal(0, worstInStep);
    }

    [Fact]
    public void Moving_the_node_moves_the_body_and_its_colliders()
    {
        Body body = Crate(default, velocity: Vector3.UnitX);
        Engine.Play(0.5);

        body.Node.Position = new Vector3(0, 0, 40);
        Engine.Play(1);

        // The velocity survives the move: one second at speed 1 leads from x = 0 to 1. The ray
        // then shows that the collider came along.
        Near(new Vector3(1, 0, 40), body.Position, 0.03f);
        Assert.True(Physics.Raycast(new Vector3(1, 9, 40), -Vector3.UnitY, out _));
    }

    [Fact]
    public void A_body_slides_along_a_wall_without_catching_on_its_seams()
    {
        Wall(x: 1);
        Body body = Crate(new Vector3(0, 0, -40), velocity: Vector3.UnitZ * 3.3f);
        (body.Friction, body.Frozen) = (0, FrozenAxes.Rotation);
        body.Node.Add<Stepper>().Each = () => body.AddForce(Vector3.UnitX * 5);

        // Long enough to slide 66 along the wall while being pressed against it.
        Engine.Play(20);

        Assert.InRange(body.Position.X, 0.45f, 0.55f);
        Assert.Equal(3.3f, body.Velocity.Z, 0.1f);
    }

    [Fact]
    public void Steps_with_contacts_and_queries_allocate_nothing()
    {
        Wall(x: 1);
        List<RayHit> hits = [];
        foreach (Body body in new[] { Crate(default), Crate(-Vector3.UnitX) })
            body.Node.Add<Stepper>().Each = () =>
            {
                body.AddForce(Vector3.UnitX);
                Physics.SphereCastAll(new Vector3(-5, 0, 0), 0.1f, Vector3.UnitX, hits);
            };
        // Lets contacts form and lists reach their size before anything is measured.
        Engine.Play(4);

        // The quietest of some stretches: a collection, which other tests can cause, counts what is left of this thread's buffer.
        long allocated = Enumerable
            .Range(0, 5)
            .Min(_ =>
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                Engine.Play(2);
                return GC.GetAllocatedBytesForCurrentThread() - before;
            });

        Assert.Equal(0, allocated);
        // Both crates and the wall, which proves that the queries found something.
        Assert.Equal(3, hits.Count);
    }
}
