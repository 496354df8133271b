/*
 * Walks a played hub with mouse and Escape and checks that menus open, close and leave no lock,
 * observer or component behind. Mouse and Escape feed pointer and key states to the engine and
 * then call Settle, so a test goes on only when the server has answered and the interface locks
 * are released. PlaceOf takes the point to click from the draw list, which ties a click to what is
 * really drawn. The current menu is read from the static menu controller, while the rest hangs on
 * the port made for each test. Dispose adds checks of the log and the locks to every test.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using static Ostrel.Client.Menus.MainUIMenu;

namespace Ostrel.Client.Tests.Hub;

/// <summary>A player goes through the hub with mouse and Escape. No error is logged, no topic goes unheard, no lock stays.</summary>
public sealed class HubWalkTests : IDisposable
{
    private readonly PlayedPort _port = new();

    public HubWalkTests()
    {
        // The size is set before the first Settle, so that the places later taken from the draw
        // list belong to it.
        Engine.Ui.WindowSize = new Vector2(1200, 900);
        Settle();
    }

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    private Engine Engine => _port.Game.Engine;

    /// <summary>Nothing covers the hub: a touch in the middle would turn the view.</summary>
    private bool IsAtRest => Menus.CurrentMenu == Main && Engine.Ui.Pointers.Find(Engine.Ui.WindowSize / 2) is null;

    public void Dispose()
    {
        // The lock is read while the engine still lives but asserted last, so a failure cannot
        // keep the port from being disposed. The log is read after disposal and so covers lines
        // written while the hub is torn down.
        bool isLocked = Engine.Ui.Locks.IsLocked;
        _port.Dispose();
        Assert.DoesNotContain(_port.Game.Logged.Lines, line => line.Contains("observer count"));
        Assert.False(isLocked);
    }

    [Theory]
    [InlineData("UI Root", null, 30)]
    [InlineData("WelfareDrawer", "Welfare", 3)]
    [InlineData("RecruitDrawer", "Recruit", 1)]
    [InlineData("LeftMenu", "GameTopBar/Left", 6)]
    public void Every_button_can_be_reached_and_Escape_leads_back_from_it(string place, string? opener, int atLeast)
    {
        // If the port finds no node at the place, the buttons of the whole hub are walked.
        Node within = _port.TryFind(place) ?? _port.Hub;
        Open();
        // A fixed copy of the buttons active now. Menus opened in the loop may add or remove
        // buttons without disturbing it.
        List<Button> buttons = [.. within.AllBelow<Button>(withInactive: false)];
        // These two leave the hub.
        buttons.Remove(_port.Find("LeftMenu/Account").Need<Button>());
        buttons.Remove(_port.Find("StartButton/Start").Need<Button>());
        int pressed = 0;
        foreach (Button button in buttons)
        {
            // The Escapes after the previous button may have closed the drawer, so it is opened
            // again if need be.
            Open();
            // Lists rebuild their rows, and scroll some out of sight.
            if (!button.IsShown || PlaceOf(button) is not { } at)
                continue;
            // The hit test at the button's middle must give its own node, or the click would go to
            // whatever lies above it.
            Assert.True(Engine.Ui.Pointers.Find(at)?.Node == button.Node, $"{Engine.Ui.Pointers.Find(at)} covers {button}");
            Mouse(at);
            pressed++;
            // Up to three Escapes are allowed, and none is sent once the hub is at rest. A button
            // that opens nothing needs none.
            for (int i = 0; i < 3 && !IsAtRest; i++)
                Escape();
            Assert.True(IsAtRest, $"no way back from {button}");
            // The tag is static, so one left over from a visit to the shop would still be set for
            // the next button.
            Assert.Equal("", ShopControl.LeftTagName);
        }
        // Hidden and clipped buttons are skipped above. The lower bound keeps the test from
        // passing when nearly all of them were.
        Assert.InRange(pressed, atLeast, buttons.Count);

        // Presses the opener only while the place has no active button, so a drawer that is
        // already open is not pressed a second time.
        void Open()
        {
            if (opener is not null && !within.AllBelow<Button>(withInactive: false).Any())
                Mouse(PlaceOf(_port.Find(opener).Need<Button>())!.Value);
        }
    }

    [Theory]
    [InlineData(null, "Currencies/11", "ExchangeGold")]
    [InlineData(null, "GameTopBar/Left", "Sheet")]
    [InlineData("GameTopBar/Left", "LeftMenu/Setting", "SettingPanel")]
    public void A_double_click_opens_a_thing_once_and_leaves_it_open(string? opener, string button, string opened)
    {
        if (opener is not null)
            Mouse(PlaceOf(_port.Find(opener).Need<Button>())!.Value);
        Vector2 at = PlaceOf(_port.Find(button).Need<Button>())!.Value;

        // Both clicks are sent before Mouse settles, so the second one comes while the first is
        // still taking effect.
        Mouse(at, clicks: 2);

        // Spawned copies may carry "(Clone)" in their name, which is cut off to count them under
        // the plain name. Single fails on two copies as well as on none.
        Assert.Single(_port.Hub.AllBelow<Widget>(withInactive: false), shown => shown.Node.Name.Replace("(Clone)", "") == opened);
    }

    [Fact]
    public void Escape_closes_the_dialog_then_steps_back_through_the_menus_then_opens_and_closes_the_menu_on_the_left()
    {
        // Stacks three layers: the ship preview, the Hide menu above it and a dialog on top. The
        // five Escapes below take them off one by one: the first closes only the dialog and leaves
        // Hide, the second leads to PreviewShip, the third to Main, and the last two open and
        // close the left menu.
        PreviewShipView.Open(PlayedPort.TypeOf("Hood"));
        Menus.ChangeMenu(Hide);
        bool? answer = null;
        GameUtil.Alert("Sure?", () => answer = true, () => answer = false);
        Settle();
        Assert.False(_port.Shows("GameTopBar"));

        List<(MainUIMenu, bool)> seen = [];
        for (int i = 0; i < 5; i++)
        {
            Escape();
            seen.Add((Menus.CurrentMenu, _port.Shows("LeftMenu/Sheet")));
        }

        Assert.Equal([(Hide, false), (PreviewShip, false), (Main, false), (Main, true), (Main, false)], seen);
        // Closing the dialog by Escape runs neither callback, so it counts neither as yes nor as
        // no.
        Assert.Null(answer);
        Assert.All(["GameTopBar/Player", "ShipButtons", "ShipSelectPanel"], path => Assert.True(_port.Shows(path), path));
        _port.AwaitShip("Erie");
    }

    [Fact]
    public void A_double_click_on_the_way_back_does_not_open_the_menu_on_the_left()
    {
        Menus.ChangeMenu(Hide);
        Settle();
        Button back = _port.Find("GameTopBar/Left").Need<Button>();
        // On Main this same button opens the left menu. A second click 0.1 seconds after the
        // first, before anything has settled, must therefore not be taken as a click on Main.
        back.Click();
        _port.Game.Engine.Play(seconds: 0.1);
        back.Click();
        Settle();
        Assert.Equal((Main, false), (Menus.CurrentMenu, _port.Shows("LeftMenu/Sheet")));
    }

    [Fact]
    public void Every_menu_opens_or_says_that_it_is_not_there_and_a_hundred_visits_leave_nothing_behind()
    {
        // Splits the menus into those that HubMenus has and the rest. The rest must give null and
        // leave the hub uncovered.
        MainUIMenu[] built = [.. Enum.GetValues<MainUIMenu>().Where(menu => menu != Main && HubMenus.Has(menu))];
        foreach (MainUIMenu menu in Enum.GetValues<MainUIMenu>().Except([Main, .. built]))
        {
            Assert.Null(Menus.ChangeMenu(menu));
            Assert.True(IsAtRest);
        }
        _port.Game.AwaitNotice(HubMenus.NotOpenYet);
        // One round through the built menus comes before the count, because menus that are kept
        // after closing add their components on the first visit. From then on the numbers must
        // stand still.
        Visit(built.Length);
        (int Components, int Observers) before = Count();

        Visit(100);

        Assert.Equal(before, Count());

        void Visit(int times)
        {
            for (int i = 0; i < times; i++)
            {
                Assert.NotNull(Menus.ChangeMenu(built[i % built.Length]));
                // Rows that come when the menu is closed again are not complete before it is next opened.
                AwaitAnswers();
                Engine.Play(seconds: 0.1, frameLength: 0.05);
                Menus.Back();
            }
            // A notice still on screen would be counted with its components, so the last one has
            // to be gone first.
            _port.Game.PlayUntil(() => _port.Hub.GetBelow<ContentTips>() is null);
            Settle();
        }

        (int Components, int Observers) Count() =>
            (
                Engine
                    .Scenes.Loaded.Append(Engine.Scenes.Persistent)
                    .Distinct()
                    .SelectMany(scene => scene.Roots)
                    .Sum(root => root.AllBelow<Component>().Count()),
                NotificationCenter.DefaultCenter.ObserverCount
            );
    }

    [Fact]
    public void The_menu_button_has_a_dot_while_any_entry_has_one()
    {
        MainSceneLeftMenu menu = MainScene.Instance!.LeftMenu;
        menu.SetTipStatu(MainSceneLeftMenu.ButtonType.Setting, true);
        menu.SetTipStatu(MainSceneLeftMenu.ButtonType.Complaint, true);
        // Complaint is still set here, so clearing Setting must not put out the dot they share.
        menu.SetTipStatu(MainSceneLeftMenu.ButtonType.Setting, false);
        Assert.True(_port.Shows("GameTopBar/Left/Dot"));
        menu.SetTipStatu(MainSceneLeftMenu.ButtonType.Complaint, false);
        Assert.False(_port.Shows("GameTopBar/Left/Dot"));
    }

    [Fact]
    public void A_player_who_logs_out_and_in_again_has_a_hub_that_works()
    {
        // Taken before the logout and compared after the new login. A higher number then would
        // mean that the old hub left observers behind.
        int observers = NotificationCenter.DefaultCenter.ObserverCount;
        Escape();
        _port.Click("LeftMenu/Account");
        // Logging in waits until the old scene is gone, so that what follows meets the new hub.
        _port.Game.PlayUntil(() => MainScene.Instance is null);

        _port.Game.LogIn();
        _port.AwaitShip("Erie");
        Settle();

        Assert.Equal(observers, NotificationCenter.DefaultCenter.ObserverCount);
        Escape();
        Assert.True(_port.Shows("LeftMenu/Sheet"));
    }

    /// <summary>
    /// Finds the button's own widget among the drawn items and moves the middle of its rectangle by
    /// the item's placement. A middle outside the item's clip does not count, as with a row
    /// scrolled out of its list. The result is null when no item of the button qualifies.
    /// </summary>
    private Vector2? PlaceOf(Button button)
    {
        foreach (DrawItem item in Engine.Ui.DrawList.Items)
        {
            Vector2 middle = item.Placement.Apply(item.Widget.Rect.Center);
            if (item.Widget.Node == button.Node && item.Clip.Contains(middle))
                return middle;
        }
        return null;
    }

    /// <summary>
    /// Even steps press and odd steps release, each lasting 0.02 seconds, so two clicks make down,
    /// up, down, up at the same place. Settling waits until after the last release.
    /// </summary>
    private void Mouse(Vector2 at, int clicks = 1)
    {
        for (int i = 0; i < 2 * clicks; i++)
        {
            Engine.Input.Update([new PointerState(PointerState.Mouse, at, IsDown: i % 2 == 0)]);
            Engine.Play(seconds: 0.02);
        }
        Settle();
    }

    private void Escape()
    {
        // A field that is typed into has the keys.
        if (Engine.Ui.Focus is { } field)
            field.Press(EditKey.Escape);
        else
            Engine.Input.Update([], keysDown: [Key.Escape]);
        // An update without keys releases Escape, so that the next call is a new press and not a
        // key held down.
        Engine.Input.Update([]);
        Settle();
    }

    /// <summary>Until the server has answered and all has flown to its place.</summary>
    private void Settle()
    {
        // Playing on can start something that locks again, so the round repeats until the
        // interface is still unlocked after 1.2 seconds of play.
        do
        {
            AwaitAnswers();
            Engine.Play(seconds: 1.2, frameLength: 0.1);
        } while (Engine.Ui.Locks.IsLocked);
    }

    private void AwaitAnswers()
    {
        _port.Game.AwaitServer();
        _port.Game.PlayUntil(() => !Engine.Ui.Locks.IsLocked);
    }
}
