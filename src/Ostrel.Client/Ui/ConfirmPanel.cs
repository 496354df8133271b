/*
 * Keeps the actions given with a text and runs the one whose button is pressed, once the panel has
 * been told to go; a press outside runs neither.
 */
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A message or a question over the whole screen.</summary>
public sealed class ConfirmPanel : Component
{
    public Label Message = null!;
    public Button OkButton = null!;
    public Button CancleButton = null!;

    private Action? _confirm, _cancel;
    private bool _canCloseOutside;

    public void ShowMessage(string text, Action? confirm, bool canCloseOutside)
    {
        // A message has no second button, so _cancel is left unset.
        CancleButton.Node.Active = false;
        (Message.Text, _confirm, _canCloseOutside) = (text, confirm, canCloseOutside);
    }

    /// <summary>
    /// A question may be closed outside too, so a caller cannot count on either action running.
    /// </summary>
    public void ShowQuestion(string text, Action? confirm, Action? cancel) =>
        (Message.Text, _confirm, _cancel, _canCloseOutside) = (text, confirm, cancel, true);

    private void OnOk()
    {
        Node.Destroy();
        _confirm?.Invoke();
    }

    private void OnCancel()
    {
        Node.Destroy();
        _cancel?.Invoke();
    }

    private void OnOutside()
    {
        if (_canCloseOutside) Node.Destroy();
    }
}
