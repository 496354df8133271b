using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Ui;

/// <summary>A message with one button, and with a row of rewards if it tells of some.</summary>
public sealed class StaticMessageBox : Component
{
    public Label MessageLabel = null!;
    public RewardShelf RewardsContainer = null!;

    private Action? _callback;

    /// <param name="content">A text, or the key of one.</param>
    public void SetContent(string content) => MessageLabel.Text = Localized.Text(content);

    public void SetContent(string content, IReadOnlyList<PlayerItem> playerItems)
    {
        MessageLabel.Text = content;
        RewardsContainer.Node.Active = playerItems.Count > 0;
        RewardsContainer.Show(playerItems);
    }

    public void SetCallback(Action? callback) => _callback = callback;

    private void OnContentClicked()
    {
        _callback?.Invoke();
        Node.Destroy();
    }
}
