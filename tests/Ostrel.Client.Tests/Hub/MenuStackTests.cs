/*
 * Opens menus on a controller of its own and checks where Back leads and which menu nodes are used
 * again. The constructor gives each menu a one-line tree and then starts the controller on a bare
 * root with a screen, so no hub is needed.
 */
using Keel;
using static Ostrel.Client.Menus.MainUIMenu;

namespace Ostrel.Client.Tests.Hub;

public sealed class MenuStackTests : IDisposable
{
    private readonly TestEngine _host = new();
    private readonly MainUISwitchContrller _menus = new();

    public MenuStackTests()
    {
        // Archives gets no tree here, and the last test relies on that.
        foreach (MainUIMenu menu in new[] { Refit, Friend, Chat, PreviewShip, SupplyPanel })
            _host.Engine.Assets.Files.AddText($"screens/menus/{menu}.tree", $"{menu} Widget");
        var root = new Node("UI Root");
        root.Add<Screen>();
        _menus.StartUp(root);
    }

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// A menu opened twice is met once on the way back: after Refit, Friend, Refit, Chat come
    /// Refit, Friend and Main. From PreviewShip the way leads straight to Main, past Refit and
    /// Friend. A further Back on Main stays there.
    /// </summary>
    [Theory]
    [InlineData(new[] { Refit, Friend }, new[] { Refit, Main, Main })]
    [InlineData(new[] { Refit, Friend, Refit, Chat }, new[] { Refit, Friend, Main })]
    [InlineData(new[] { Refit, Friend, PreviewShip }, new[] { Main, Main })]
    public void Back_goes_through_every_open_menu_once(MainUIMenu[] opened, MainUIMenu[] expected)
    {
        foreach (MainUIMenu menu in opened)
            _menus.ChangeMenu(menu);
        MainUIMenu[] seen =
        [
            .. expected.Select(_ =>
            {
                _menus.Back();
                return _menus.CurrentMenu;
            }),
        ];
        Assert.Equal(expected, seen);
    }

    [Fact]
    public void A_menu_that_is_kept_comes_back_as_it_was_and_others_are_made_anew()
    {
        // Opening SupplyPanel only makes Refit inactive, while leaving SupplyPanel destroys its
        // node. The first therefore returns as the same node and the second as a new one.
        Node kept = _menus.ChangeMenu(Refit)!,
            passing = _menus.ChangeMenu(SupplyPanel)!;
        Assert.False(kept.Active);

        Assert.Same(kept, _menus.ChangeMenu(Refit));
        Assert.True(kept.Active);
        Assert.True(passing.IsDestroyed);
        Assert.NotSame(passing, _menus.ChangeMenu(SupplyPanel));
    }

    [Fact]
    public void A_menu_that_is_not_there_yet_changes_nothing()
    {
        _host.Logged.Expect("ContentTips");
        _menus.ChangeMenu(Refit);
        Assert.Null(_menus.ChangeMenu(Archives));
        Assert.Equal(Refit, _menus.CurrentMenu);
    }
}
