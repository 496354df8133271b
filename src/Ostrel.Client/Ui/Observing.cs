using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Subscribes a component to a topic or a signal for as long as it lives, shown or not.</summary>
public static class Observing
{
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
        // Not the component: the center keeps one handler for each observer, and a component may need several.
        object key = new object();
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
