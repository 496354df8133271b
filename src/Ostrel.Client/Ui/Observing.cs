using Keel;

namespace Ostrel.Client;

/// <summary>Lets a component hear a topic for as long as it lives, shown or not.</summary>
public static class Observing
{
    public static void Observe(this Component observer, string topic, NotificationHandler0 handler) => Add(observer, topic, handler);

    public static void Observe(this Component observer, string topic, NotificatonHandlerN handler) => Add(observer, topic, handler);

    private static void Add(Component observer, string topic, Delegate handler)
    {
        NotificationCenter center = NotificationCenter.DefaultCenter;
        center.AddObserverFunc(observer, topic, handler);
        observer.AtEnd(() => center.RemoveObserver(observer, topic));
    }
}
