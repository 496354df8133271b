/*
 * Passes presses and zoom commands to the sniper controller. It takes its own look only from the
 * ModeChanged announcement, so it stays right when something else opens or closes the view.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Works the sniper view and shows whether it is open.</summary>
public sealed class SniperButton : Component
{
    public Sprite Sprite = null!;
    public Node Selected = null!;

    protected override void OnCreated() =>
        this.Observe(
            SniperTopics.ModeChanged,
            args =>
            {
                Selected.Active = (bool)args[0]!;
                Sprite.Name = Selected.Active ? "SniperOn" : "SniperButton";
            }
        );

    private void OnToggle() => SniperViewController.Instance?.OnSniperButtonClicked();

    private void OnZoomIn()
    {
        // The press is a toggle, so zooming in while the view is open would close it.
        if (SniperViewController.Instance is { IsUnderSniper: false })
            OnToggle();
    }

    private void OnZoomOut() => SniperViewController.Instance?.CloseUnderSniper();
}
