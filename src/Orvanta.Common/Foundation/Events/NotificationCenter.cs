namespace Orvanta.Common;

public delegate void NotificationHandler0();

public delegate void NotificatonHandlerN(object?[] args);

/// <summary>
/// The event bus between managers and screens: string topics, one handler for each observer and topic, posts run at
/// once. Main thread only. A handler may add and remove observers of any topic, also of the one being posted.
/// </summary>
public sealed class NotificationCenter
{
    private readonly Dictionary<string, Observer[]> _notifications = [];

    public static NotificationCenter DefaultCenter
    {
        get => Scope.Program.Get<NotificationCenter>();
        set => Scope.Program.Set(value);
    }

    /// <summary>Whether an observer's scene object is gone. Plain objects never are.</summary>
    public Func<object, bool> IsDestroyed { get; set; } = static _ => false;

    /// <summary>Over all topics. If it only grows, observers are not removed.</summary>
    public int ObserverCount => _notifications.Values.Sum(observers => observers.Length);

    public void AddObserver(object observer, [Topic] string notification, NotificationHandler0 handler) =>
        AddObserverFunc(observer, notification, handler);

    public void AddObserver(object observer, [Topic] string notification, NotificatonHandlerN handler) =>
        AddObserverFunc(observer, notification, handler);

    /// <summary>The first registration of an observer for a topic stays; later ones are ignored.</summary>
    public void AddObserverFunc(object? observer, [Topic] string? notification, Delegate? handler)
    {
        if (string.IsNullOrEmpty(notification))
        {
            Log.Console.Info("Null notification specified for notification in AddObserver.");
            return;
        }
        if (observer is null)
        {
            Log.Console.Info("Null observer specified for notification in AddObserver.");
            return;
        }
        Observer[] observers = _notifications.GetValueOrDefault(notification, []);
        if (Find(observers, observer) is null)
            _notifications[notification] = [.. observers, new Observer(observer, handler)];
    }

    public void RemoveObserver(object observer, [Topic] string notification)
    {
        if (!_notifications.TryGetValue(notification, out Observer[]? observers))
            return;
        if (Find(observers, observer) is not { } found)
            return;
        found.Removed = true;
        if (observers.Length == 1)
            _notifications.Remove(notification);
        else
            _notifications[notification] = Array.FindAll(observers, o => o != found);
    }

    /// <summary>Removes the observer from all topics.</summary>
    public void RemoveObserver(object observer)
    {
        foreach (string notification in _notifications.Keys.ToArray())
            RemoveObserver(observer, notification);
    }

    public void PostNotification([Topic] string notification, params object?[] args)
    {
        // A table is replaced when it changes, so this post goes on with the observers it found.
        if (!_notifications.TryGetValue(notification, out Observer[]? observers))
        {
            Log.Console.Warn($"Opps! Receive notification '{notification}', but observer count is 0");
            return;
        }
        foreach (Observer observer in observers)
        {
            if (observer.Removed)
                continue;
            if (IsDestroyed(observer.Target))
            {
                Log.Console.Error($"Opps! Receive notification '{notification}', but observer has been destroyed ");
                RemoveObserver(observer.Target, notification);
                continue;
            }
            Call(observer.Handler, notification, args);
        }
    }

    /// <summary>Posts news for screens that come and go: it is no mistake when nobody observes it.</summary>
    public void Announce([Topic] string notification, params object?[] args)
    {
        if (_notifications.ContainsKey(notification))
            PostNotification(notification, args);
    }

    private static void Call(Delegate? handler, string notification, object?[] args)
    {
        try
        {
            switch (handler)
            {
                case NotificationHandler0 plain:
                    plain();
                    break;
                case NotificatonHandlerN withArguments:
                    withArguments(args);
                    break;
                case null:
                    Log.Console.Error($"Opps! Receive notification '{notification}', but handler has been destroyed ");
                    return;
            }
        }
        catch (Exception error)
        {
            string kind = handler!.GetType().Name;
            Log.Console.Error(
                $"handler '{handler}' {kind} Error. notfication: {notification}. "
                    + $"Target:{handler.Target} Method:{handler.Method} ex:{error}"
            );
        }
        if (handler is NotificationHandler0 && args.Length > 0)
            Log.Console.Warn($"handler '{handler}' receive useless paramter. notfication: {notification}");
    }

    private static Observer? Find(Observer[] observers, object target)
    {
        foreach (Observer observer in observers)
            if (ReferenceEquals(observer.Target, target))
                return observer;
        return null;
    }

    private sealed class Observer(object target, Delegate? handler)
    {
        public object Target { get; } = target;

        public Delegate? Handler { get; } = handler;

        public bool Removed { get; set; }
    }
}
