using System.Numerics;
using Keel;

namespace Ostrel.Client.Menus;

/// <summary>Lets menus fly in and out: to the left when the player goes on, to the right when he goes back.</summary>
public sealed class MenuFlight : Tween
{
    private const float Way = 260;

    private float _from;

    public static void In(Node menu, bool isBack)
    {
        if (menu.Get<Widget>() is null)
            return;
        MenuFlight flight = menu.Get<MenuFlight>() ?? menu.Add<MenuFlight>(f => (f.Duration, f.Ease) = (0.24f, Ease.Out));
        flight._from = isBack ? -Way : Way;
        flight.Restart();
    }

    /// <summary>Says where the menu is seen going once it is hidden or destroyed.</summary>
    public static void Out(Node menu, bool isBack) => menu.GetOrAdd<Afterimage>().By = new Vector2(isBack ? Way : -Way, 0);

    protected override void Apply(float t)
    {
        Widget menu = Node.Need<Widget>();
        (menu.Alpha, menu.Shift) = (t, new Vector2(_from * (1 - t), 0));
    }

    /// <summary>A menu that is hidden on its way is in its place when it is shown again.</summary>
    protected override void OnHidden()
    {
        if (!IsDestroyed)
            Apply(1);
    }
}
