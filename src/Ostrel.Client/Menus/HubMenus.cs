using Keel;

namespace Ostrel.Client.Menus;

/// <summary>Makes the hub's menus from their templates. A menu whose feature is not there yet has none.</summary>
public static class HubMenus
{
    /// <summary>Key of the text that players read instead of a menu that is not there yet.</summary>
    public const string NotOpenYet = "暂未开放！";

    /// <summary>How high the top bar is: menus begin below it.</summary>
    public const float TopBarHeight = 154;

    private static Engine Engine => Engine.Current;

    public static bool Has(MainUIMenu menu) => menu == MainUIMenu.Main || Has(PathOf(menu));

    /// <summary>The same for any screen, by the path of its template.</summary>
    public static bool Has(string screen) => Engine.Assets.Files.Find(screen, ".tree") is not null;

    /// <summary>The menu that a link names, or null. Numbers are no names.</summary>
    public static MainUIMenu? Named(string name) => Enum.IsDefined(typeof(MainUIMenu), name) ? Enum.Parse<MainUIMenu>(name) : null;

    public static Node Make(MainUIMenu menu, Node hub)
    {
        Node made = Engine.Assets.Template(PathOf(menu))!.Spawn(hub);
        made.Get<Widget>()?.AnchorTo(hub, top: -TopBarHeight);
        return made;
    }

    /// <summary>The player has opened the menu before, on this machine.</summary>
    public static bool WasOpened(string screen) => Engine.Preferences.GetInt(OwnPreferences.Key($"Opened {screen}")) == 1;

    public static void NoteOpened(MainUIMenu menu) => Engine.Preferences.Set(OwnPreferences.Key($"Opened {PathOf(menu)}"), 1);

    public static string PathOf(MainUIMenu menu) => $"menus/{menu}";
}
