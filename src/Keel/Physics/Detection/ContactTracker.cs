/*
 * Turns overlaps between colliders into solver contacts and into begin, stay and end events. Each
 * step needs Find for the colliders of the bodies first, then CloseLost, then Announce. Find puts
 * touching pairs into _now and looks them up in _before to tell a stay from a begin; CloseLost
 * ends the pairs missing from _now and swaps the two tables. Both only queue events in _news, so
 * listeners run in Announce alone.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Dynamics;

namespace Keel;

/// <summary>Finds the colliders that touch, hands them to the solver, and reports each pair's begin, stay and end.</summary>
internal sealed class ContactTracker(EngineLog log)
{
    /// <summary>A contact lasts until the gap is this wide; otherwise it would flicker while the solver holds it at zero.</summary>
    private const float Skin = 0.05f;

    private readonly List<Collider> _near = [];
    private readonly List<TouchPoint> _points = [];
    private readonly List<(Contact Contact, Phase Phase)> _news = [];
    /// <summary>
    /// Keyed by the ids of the own and the other collider, in the order in which Find tests them.
    /// That order must hold from step to step, or a lasting pair would end and begin again.
    /// </summary>
    private Dictionary<(ulong, ulong), Contact> _before = [],
        _now = [];

    private enum Phase
    {
        Begin,
        Stay,
        End,
    }

    /// <summary>Tests one collider of a body against everything around it.</summary>
    public void Find(Collider collider, ColliderIndex index, uint layers, World solver)
    {
        // Only convex colliders search; a mesh is met just as the other side. The collider must
        // have a body, since Test relies on one.
        if (collider is not ConvexCollider own || own.IsDestroyed)
            return;
        index.Collect(own.PlacedBounds.Grown(Skin), layers, triggers: true, _near);
        foreach (Collider other in _near)
        {
            // Two convex colliders with bodies would find each other, so the one with the lower id
            // tests the pair: of 3 and 7, it is 3.
            bool isFoundFromOtherSide = other is ConvexCollider { Body: not null } && other.Id < own.Id;
            if (!isFoundFromOtherSide && !other.QueryOnly && other.Body != own.Body && !own.Ignores(other))
                Test(own, other, solver);
        }
    }

    /// <summary>Ends the pairs that were not found again in this step.</summary>
    public void CloseLost(World solver)
    {
        foreach (((ulong own, ulong other), Contact contact) in _before)
        {
            if (_now.ContainsKey((own, other)))
                continue;
            _news.Add((contact, Phase.End));
            // Looked up by the ids under which Test registered the contact; a pair that was never
            // pushed, such as one with a trigger, has no arbiter.
            if (solver.GetArbiter(own, other, out Arbiter? arbiter))
                solver.Remove(arbiter);
        }
        (_before, _now) = (_now, _before);
        // After the swap this is the older table, emptied for reuse in the next step.
        _now.Clear();
    }

    public void Announce()
    {
        // A listener must not lead back into Find or CloseLost, as they add to this list while it
        // is enumerated.
        foreach ((Contact c, Phase phase) in _news)
        {
            Notify(c, phase);
            Notify(new Contact(c.Other, c.Own, c.Point, -c.Normal, -c.RelativeVelocity), phase);
        }
        _news.Clear();
    }

    private void Test(ConvexCollider own, Collider other, World solver)
    {
        bool touched = _before.ContainsKey((own.Id, other.Id)),
            isSolid = own.IsSolid && other.IsSolid;
        _points.Clear();
        // A new pair must really touch, while a solid pair from the last step is kept up to a gap
        // of Skin: at a gap of 0.03 it stays but would not begin.
        other.Touch(own.Placed, touched && isSolid ? Skin : 0, _points);
        if (_points.Count == 0)
            return;

        Body body = own.Body!;
        bool pushes = isSolid && (!body.IsKinematic || other.Body is { IsKinematic: false });
        TouchPoint deepest = _points[0];
        foreach (TouchPoint point in _points)
        {
            if (point.Depth > deepest.Depth)
                deepest = point;
            // A point with a gap keeps the pair alive but is not given to the solver.
            if (pushes && point.Depth >= 0)
            {
                RigidBody second = other.Body?.Solved ?? solver.NullBody;
                solver.RegisterContact(own.Id, other.Id, body.Solved!, second, point.OnFirst, point.OnSecond, point.Normal);
            }
        }

        Vector3 velocity = body.Velocity - (other.Body?.Velocity ?? default);
        // A touch normal points from own to other and a contact's normal the opposite way, hence
        // the minus.
        var contact = new Contact(own, other, deepest.OnFirst, -deepest.Normal, velocity);
        _now[(own.Id, other.Id)] = contact;
        _news.Add((contact, touched ? Phase.Stay : Phase.Begin));
    }

    private void Notify(in Contact contact, Phase phase)
    {
        Node node = contact.Own.Node;
        Notify(node, contact, phase);
        if (node.GetAbove<Body>() is { } body && body.Node != node)
            Notify(body.Node, contact, phase);
    }

    private void Notify(Node node, in Contact contact, Phase phase)
    {
        bool isTrigger = contact.Own.IsTrigger || contact.Other.IsTrigger;
        // A handler may change the components or hide the node, so both are read again before each
        // call. A hidden node hears nothing, not even an end.
        for (int i = 0; i < node.Components.Count && node.ActiveInTree; i++)
        {
            Component component = node.Components[i];
            if (component.IsDestroyed)
                continue;
            try
            {
                if (isTrigger && component is ITriggerListener triggered)
                    Call(triggered, contact, phase);
                else if (!isTrigger && component is IContactListener touched)
                    Call(touched, contact, phase);
            }
            catch (Exception e)
            {
                // The error stops here, so the remaining listeners are still told.
                log.Error($"{component}: contact with {contact.Other} failed", e);
            }
        }
    }

    private static void Call(IContactListener listener, in Contact contact, Phase phase)
    {
        if (phase == Phase.Begin)
            listener.OnContactBegin(contact);
        else if (phase == Phase.Stay)
            listener.OnContactStay(contact);
        else
            listener.OnContactEnd(contact);
    }

    private static void Call(ITriggerListener listener, in Contact contact, Phase phase)
    {
        if (phase == Phase.Begin)
            listener.OnTriggerBegin(contact.Own, contact.Other);
        else if (phase == Phase.Stay)
            listener.OnTriggerStay(contact.Own, contact.Other);
        else
            listener.OnTriggerEnd(contact.Own, contact.Other);
    }
}
