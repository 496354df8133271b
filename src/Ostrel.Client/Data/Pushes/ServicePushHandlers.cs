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
    /// <summary>Something changed that bars and panels show: items, fuel, VIP.</summary>
    public static event Action? On_PlayerInfoChanged;

    public static event Action? On_FleetItemChanged;

    /// <summary>Somebody joined, left or changed his role in the player's fleet.</summary>
    public static event Action<FleetMemberChanged.ChangeType>? On_FleetMemberChanged;

    public static event Action? On_PlayerMsgChanged;

    public static event Action? On_ShipExperienceChanged;

    public static event Action? On_AchievementChanged;

    public static event Action? On_TaskChanged;

    private static UserData Player => UserData.Instance;

    /// <summary>For features that changed the player's state with a reply of their own.</summary>
    public static void NotifyPlayerInfoChanged() => On_PlayerInfoChanged?.Invoke();

    protected override void OnCreated() => Node.KeepAcrossScenes();

    private static void Post([Topic] string notification, params object?[] args) =>
        NotificationCenter.DefaultCenter.Announce(notification, args);
}
