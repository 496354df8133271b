/*
 * Records what colliding bodies and triggers tell their listeners, and compares it with the
 * motion. ContactRecorder sits on a node and notes beginnings and ends in order, but only counts
 * the stays, whose number depends on the steps run. One test follows a contact from start to
 * destruction, the other lists the ways to let a body through.
 */
using System.Numerics;

namespace Keel.Tests;

public class ContactTests : PhysicsScene
{
    [Fact]
    public void Both_sides_hear_of_a_contact_once_and_of_its_end_when_one_is_destroyed()
    {
        Body left = Crate(new Vector3(-1, 0, 0), velocity: Vector3.UnitX * 2),
            right = Crate(new Vector3(1, 0, 0));
        right.Frozen = FrozenAxes.All;
        // A steady push holds the two together, so that the contact lasts until the node is
        // destroyed.
        left.Node.Add<Stepper>().Each = () => left.AddForce(Vector3.UnitX * 0.5f);
        ContactRecorder first = left.Node.Add<ContactRecorder>(),
            second = right.Node.Add<ContactRecorder>();

        Engine.Play(3);
        Assert.Equal(0, left.Position.X, 0.05f);
        right.Node.Destroy();
        Engine.Play(0.1);

        Assert.Equal(["begin", "end"], first.Heard);
        // The destroyed side hears no end.
        Assert.Equal(["begin"], second.Heard);
        Assert.InRange(first.Stays, 100, 150);
        // Each side gets a normal that points towards itself.
        Near(-Vector3.UnitX, first.First.Normal);
        Near(Vector3.UnitX, second.First.Normal);
        // From speed 2, a push of 0.5 over a distance of 1 gives the root of 4 + 1, about 2.24.
        Near(Vector3.UnitX * 2.24f, first.First.RelativeVelocity, 0.05f);
    }

    [Theory]
    [InlineData("trigger", "enter leave")]
    [InlineData("query only", "")]
    [InlineData("layers", "")]
    [InlineData("ignored", "")]
    public void A_body_passes_through(string reason, string heard)
    {
        Body body = Crate(new Vector3(-3, 0, 0), velocity: Vector3.UnitX * 3);
        BoxCollider gate = Box(default, Vector3.One);
        (gate.IsTrigger, gate.QueryOnly, gate.Node.Layer) = (reason == "trigger", reason == "query only", 5);
        Physics.SetMeets(5, 0, reason != "layers");
        Physics.Ignore(gate, body.Node.Need<Collider>(), reason == "ignored");
        ContactRecorder listener = gate.Node.Add<ContactRecorder>();

        Engine.Play(2);

        // Unhindered, the body goes from -3 to 3 in two seconds at speed 3.
        Near(new Vector3(3, 0, 0), body.Position, 0.1f);
        Assert.Equal(heard, string.Join(' ', listener.Heard));
    }

    private sealed class ContactRecorder : Component, IContactListener, ITriggerListener
    {
        public List<string> Heard { get; } = [];

        public Contact First { get; private set; }

        public int Stays { get; private set; }

        public void OnContactBegin(in Contact contact)
        {
            // Overwritten at each beginning, so it holds the latest one.
            First = contact;
            Heard.Add("begin");
        }

        public void OnContactStay(in Contact contact) => Stays++;

        public void OnContactEnd(in Contact contact) => Heard.Add("end");

        public void OnTriggerBegin(Collider own, Collider other) => Heard.Add("enter");

        public void OnTriggerEnd(Collider own, Collider other) => Heard.Add("leave");
    }
}
