/*
 * Init fills the box and stores one callback per button; both buttons end in Answer, which closes
 * the box and then runs the callback, if there is one.
 */
using Keel;

namespace Ostrel.Client.Ui;

public enum MessageBoxType
{
    CancelAndConfirm = 0,
    Confirm = 1,
}

/// <summary>A titled message with one or two buttons.</summary>
public sealed class MessageBox : Component
{
    public Label Title = null!;
    public Label Content = null!;
    public Button ButtonCancel = null!;

    private Action? _confirm,
        _cancel;

    public void Init(MessageBoxType type, string title, string content, Action? confirmCallback, Action? cancelCallback = null)
    {
        // Set for both types, so the button does not depend on how the box was laid out.
        ButtonCancel.Node.Active = type == MessageBoxType.CancelAndConfirm;
        (Title.Text, Content.Text) = (title, content);
        (_confirm, _cancel) = (confirmCallback, cancelCallback);
    }

    private void OnConfirmButtonClicked() => Answer(_confirm);

    private void OnCancelButtonClicked() => Answer(_cancel);

    private void Answer(Action? callback)
    {
        // Goes first, so a callback that throws cannot leave the box open.
        Node.Destroy();
        callback?.Invoke();
    }
}
