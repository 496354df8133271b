using System.Reflection;
using Keel;

namespace Ostrel.Client.Menus;

/// <summary>How a member of <see cref="MainUIMenu"/> differs from an ordinary menu.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MenuAttribute : Attribute
{
    /// <summary>Made anew each time; all others are kept while the hub is there, and only hidden.</summary>
    public bool MadeAnew { get; init; }

    /// <summary>The harbour lives on behind the menu; behind all others a blurred picture of it stands still.</summary>
    public bool ShowsHarbour { get; init; }

    /// <summary>The top bar shows the name of the current ship in place of the menu's.</summary>
    public bool NamedAfterShip { get; init; }

    /// <summary>Key of the text that names the menu, where that is not "shipYardSceneMenu" and its name.</summary>
    [NameOf("text")]
    public string? NameKey { get; init; }
}

/// <summary>Reads a menu's <see cref="MenuAttribute"/>.</summary>
public static class MenuTraits
{
    public static bool IsMadeAnew(this MainUIMenu menu) => Of(menu) is { MadeAnew: true };

    public static bool ShowsHarbour(this MainUIMenu menu) => Of(menu) is { ShowsHarbour: true };

    public static bool IsNamedAfterShip(this MainUIMenu menu) => Of(menu) is { NamedAfterShip: true };

    public static string NameKey(this MainUIMenu menu) => Of(menu)?.NameKey ?? $"shipYardSceneMenu{menu}";

    private static MenuAttribute? Of(MainUIMenu menu) => typeof(MainUIMenu).GetField(menu.ToString())?.GetCustomAttribute<MenuAttribute>();
}
