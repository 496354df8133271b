using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Lets a menu fly in, from the side on which the player was not.</summary>
public sealed class MenuFlight : Tween
{
    private const float Way = 260;

    private float _from;

    /// <summary>Brings a menu in: from the right when the player goes on, from the left when he goes back.</summary>
    public static void Play(Node menu, bool fromRight)
    {
        if (menu.Get<Widget>() is null) return;
        MenuFlight flight = menu.Get<MenuFlight>() ?? menu.Add<MenuFlight>(f => (f.Duration, f.Ease) = (0.24f, Ease.Out));
        flight._from = fromRight ? Way : -Way;
        flight.Restart();
    }

    protected override void Apply(float t)
    {
        Widget menu = Node.Need<Widget>();
        float away = _from * (1 - t);
        menu.Alpha = t;
        menu.AnchorTo(Node.Parent!, left: away, right: away, top: -HubMenus.TopBarHeight);
    }

    /// <summary>A menu that is hidden on its way is in its place when it is shown again.</summary>
    protected override void OnHidden() => Apply(1);
}
