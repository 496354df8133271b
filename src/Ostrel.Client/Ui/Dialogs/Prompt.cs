using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A box that the player may leave without an answer. It goes when he is led to another menu, which it would cover.</summary>
public sealed class Prompt : Component
{
    /// <summary>He has left it, and it is gone.</summary>
    public Signal Dismissed { get; } = new();

    public void Dismiss()
    {
        Dismissed.Raise();
        Node.Destroy();
    }

    protected override void OnCreated() => this.Observe(HubTopics.MenuChanged, Node.Destroy);
}
