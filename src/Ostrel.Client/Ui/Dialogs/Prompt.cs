using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A box that the player may leave without an answer.</summary>
public sealed class Prompt : Component
{
    /// <summary>He has left it, and it is gone.</summary>
    public Signal Dismissed { get; } = new();

    public void Dismiss()
    {
        Dismissed.Raise();
        Node.Destroy();
    }
}
