using System.Runtime.CompilerServices;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Subscribes a component to a topic or a signal for as long as it lives, shown or not.</summary>
public static class Observing
{
    /// <summary>
    /// The observer that the notification center sees in place of each component. A destroyed component is unsubscribed only when the frame
    /// ends, and the center would report a post in between as one to a forgotten observer.
    /// </summary>
    private static readonly ConditionalWeakTable<Component, object> s_observers = [];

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
        object key = s_observers.GetOrCreateValue(observer);
        center.AddObserver(
            key,
            topic,
            args =>
            {
                if (!observer.IsDestroyed)
                    handler(args);
            }
        );
        observer.AtEnd(() => center.RemoveObserver(key, topic));
    }
}
