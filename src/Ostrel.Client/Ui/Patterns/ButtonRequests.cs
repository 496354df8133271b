using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Keeps a button from being pressed again before the server has answered.</summary>
public static class ButtonRequests
{
    /// <param name="request">Is given what to call when it is answered, whatever the answer.</param>
    public static void Send(this Button button, Action<Action> request)
    {
        button.CanPress = false;
        request(() =>
        {
            if (button.Exists())
                button.CanPress = true;
        });
    }
}
