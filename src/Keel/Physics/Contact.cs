using System.Numerics;

namespace Keel;

/// <summary>Two solid colliders that touch, seen from one of them.</summary>
/// <param name="Normal">Points away from the other collider, the way that the own one is pushed.</param>
/// <param name="RelativeVelocity">The own velocity minus the other's, before the contact changed them.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity);

/// <summary>
/// A component that is notified, after each step, of the contacts of the colliders on its node and of its node's body. A contact
/// also ends when one side is hidden or destroyed.
/// </summary>
public interface IContactListener
{
    void OnContactBegin(in Contact contact) { }

    void OnContactStay(in Contact contact) { }

    void OnContactEnd(in Contact contact) { }
}

/// <summary>The same as <see cref="IContactListener"/> for two colliders of which at least one is a trigger.</summary>
public interface ITriggerListener
{
    void OnTriggerBegin(Collider own, Collider other) { }

    void OnTriggerStay(Collider own, Collider other) { }

    void OnTriggerEnd(Collider own, Collider other) { }
}

/// <summary>Where a ray or a moving sphere meets a collider.</summary>
/// <param name="Point">On the collider's surface.</param>
/// <param name="Distance">How far the ray, or the sphere's centre, has come.</param>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Node Node => Collider.Node;
}
