using Keel;

namespace Ostrel.Client.Menus;

/// <summary>
/// A component anywhere in the hub's scene that has something to do while the hub opens. Each step is taken by all parts, in
/// the order of the scene, and also by those that an open menu has hidden.
/// </summary>
public abstract class HubPart : Component
{
    /// <summary>The harbour is there; a menu that waited for the hub opens right after this.</summary>
    public virtual void OnHubReady() { }

    /// <summary>A tenth of a second after it is ready: for what greets the player.</summary>
    public virtual void OnHubInitialised() { }

    /// <summary>The last step of opening: for timers, red dots and whatever can wait.</summary>
    public virtual void OnHubRunning() { }

    /// <summary>The last menu has closed, and the hub's face shows again.</summary>
    public virtual void OnHubShownAgain() { }

    /// <summary>The harbour lives again, after any change to a menu that shows it.</summary>
    public virtual void OnHarbourShown() { }
}
