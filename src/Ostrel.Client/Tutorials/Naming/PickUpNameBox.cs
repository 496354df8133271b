using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>Asks only for a name, as a step of a guide. Whoever opened it closes it.</summary>
public sealed class PickUpNameBox : Component
{
    public NameField NameField = null!;

    /// <summary>Runs when the server has taken the name.</summary>
    public Action? Callback { private get; set; }

    private void OnConfirmButtonClicked()
    {
        if (NameField.Take() is { } name)
            Naming.Register(name, Naming.UsualNation, Callback);
    }
}
