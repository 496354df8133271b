using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A longer text that the player reads and closes.</summary>
public sealed class CustomTextTips : Component
{
    /// <summary>A longer text scrolls.</summary>
    private const float Highest = 1100;

    public Label ContentLabel = null!;
    public Widget View = null!;

    private Action? _callback;

    /// <param name="callback">Runs when the player has closed it.</param>
    public void SetContent(string content, Action? callback)
    {
        (ContentLabel.Text, _callback) = (content, callback);
        View.Height = Math.Min(Highest, ContentLabel.Height);
    }

    private void OnClose()
    {
        Node.Destroy();
        _callback?.Invoke();
    }
}
