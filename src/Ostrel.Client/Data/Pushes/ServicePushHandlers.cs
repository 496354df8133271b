using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>
/// Takes what the server tells by itself: each method is the handler of the push that it is named after. It changes the
/// player's state and tells the screens. One lives as long as the game.
/// </summary>
[Single]
public sealed partial class ServicePushHandlers : Component
{
    private static readonly LoginValue<Action?> s_onPlayerInfoChanged = new();
    private static readonly LoginValue<Action?> s_onPlayerMsgChanged = new();
    private static readonly LoginValue<Action?> s_onShipExperienceChanged = new();
    private static readonly LoginValue<Action?> s_onAchievementChanged = new();
    private static readonly LoginValue<Action?> s_onTaskChanged = new();

    /// <summary>Something changed that bars and panels show: items, fuel, VIP.</summary>
    public static event Action? On_PlayerInfoChanged
    {
        add => s_onPlayerInfoChanged.Value += value;
        remove => s_onPlayerInfoChanged.Value -= value;
    }

    public static event Action? On_PlayerMsgChanged
    {
        add => s_onPlayerMsgChanged.Value += value;
        remove => s_onPlayerMsgChanged.Value -= value;
    }

    public static event Action? On_ShipExperienceChanged
    {
        add => s_onShipExperienceChanged.Value += value;
        remove => s_onShipExperienceChanged.Value -= value;
    }

    public static event Action? On_AchievementChanged
    {
        add => s_onAchievementChanged.Value += value;
        remove => s_onAchievementChanged.Value -= value;
    }

    public static event Action? On_TaskChanged
    {
        add => s_onTaskChanged.Value += value;
        remove => s_onTaskChanged.Value -= value;
    }

    private static UserData Player => UserData.Instance;

    /// <summary>For features that changed the player's state with a reply of their own.</summary>
    public static void NotifyPlayerInfoChanged() => s_onPlayerInfoChanged.Value?.Invoke();

    protected override void OnCreated() => Node.KeepAcrossScenes();

    private static void Post([Topic] string notification, params object?[] args) =>
        NotificationCenter.DefaultCenter.Announce(notification, args);
}
