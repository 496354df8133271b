namespace Ostrel.Client.Menus;

/// <summary>Topics by which menus and scenes notify the hub's bars and buttons.</summary>
public static class HubTopics
{
    public const string MenuChanged = "ChangeMenu";
    public const string RefreshTopBar = "RefreshGameTopBarInfo";
    public const string Show = "ShowMainSceneUINotify";
    public const string Hide = "HideMainSceneUINotify";
    public const string SlideIn = "MoveMainScneUINotify";
}
