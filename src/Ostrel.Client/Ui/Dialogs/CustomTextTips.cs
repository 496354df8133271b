using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A longer text that the player reads and closes.</summary>
public sealed class CustomTextTips : Component
{
    public Label ContentLabel = null!;

    private Action? _callback;

    /// <param name="callback">Runs when the player has closed it.</param>
    public void SetContent(string content, Action? callback) => (ContentLabel.Text, _callback) = (content, callback);

    private void OnClose()
    {
        Node.Destroy();
        _callback?.Invoke();
    }
}
