using System.Runtime.CompilerServices;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Subscribes a component to a topic or a signal for as long as it lives, shown or not.</summary>
public static class Observing
{
    /// <summary>
    /// What the bus knows in place of each component. A destroyed one signs off only when the frame ends, and the bus would take a
    /// post in between for a forgotten observer.
    /// </summary>
    private static readonly ConditionalWeakTable<Component, object> s_ears = [];

    public static void Observe(this Component observer, Signal signal, Action handler)
    {
        signal.Add(handler);
        observer.AtEnd(() => signal.Remove(handler));
    }

    public static void Observe<T>(this Component observer, Signal<T> signal, Action<T> handler)
    {
        signal.Add(handler);
        observer.AtEnd(() => signal.Remove(handler));
    }

    public static void Observe(this Component observer, [Topic] string topic, NotificationHandler0 handler) =>
        observer.Observe(topic, _ => handler());

    public static void Observe(this Component observer, [Topic] string topic, NotificatonHandlerN handler)
    {
        NotificationCenter center = NotificationCenter.DefaultCenter;
        object ear = s_ears.GetOrCreateValue(observer);
        center.AddObserver(
            ear,
            topic,
            args =>
            {
                if (!observer.IsDestroyed)
                    handler(args);
            }
        );
        observer.AtEnd(() => center.RemoveObserver(ear, topic));
    }
}
