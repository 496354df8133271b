using Keel;

namespace Ostrel.Client.Data;

/// <summary>
/// Handles the server's pushes: each method is the handler of the push that it is named after. It changes the
/// player's state and notifies the screens. One lives as long as the game.
/// </summary>
[Single]
public sealed partial class ServicePushHandlers : Component
{
    private static UserData Player => UserData.Instance;

    protected override void OnCreated() => Node.KeepAcrossScenes();

    private static void Post([Topic] string notification, params object?[] args) =>
        NotificationCenter.DefaultCenter.Announce(notification, args);
}
