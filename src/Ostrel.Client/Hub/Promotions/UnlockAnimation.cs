using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>A line about something that has opened. It springs up over the screen and stays until it is clicked away.</summary>
public sealed class UnlockAnimation : Component
{
    public Label Content = null!;
    public SpringPosition Band = null!;

    private Action? _closed;

    public static UnlockAnimation? Show() => UiRoot.Open<UnlockAnimation>("UnlockAnimation");

    /// <param name="callback">Runs when it closes.</param>
    public void SetData(string content, Action? callback) => (Content.Text, _closed) = (content, callback);

    protected override void OnStarted() => Band.Go(new Vector3(0, 350, 0), strength: 13);

    private void Close()
    {
        Node.Destroy();
        _closed?.Invoke();
    }
}
