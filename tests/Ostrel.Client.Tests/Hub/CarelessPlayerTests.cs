using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tests.Hub;

/// <summary>
/// Somebody clicks, drags, types and presses keys at random, and now and then the network fails. No error is logged, no lock
/// stays, and Escape leads back to the port. CARELESS_STEPS in the environment makes it last longer, CARELESS_SEED changes the hand.
/// </summary>
public sealed class CarelessPlayerTests : IDisposable
{
    private static readonly int s_steps = Setting("CARELESS_STEPS", 120),
        s_seed = Setting("CARELESS_SEED", 1);

    /// <summary>Ways out of the port, which have tests of their own.</summary>
    private static readonly string[] s_spared = ["Account", "Quit", "Exit"];

    /// <summary>What leads out of a lesson, from a battle to its result and the port, or back in after a lost link.</summary>
    private static readonly string[] s_waysOut = ["DropOut", "Quit", "Port", "Skip", "Continue", "Ok", "Yes", "Start"];

    private static readonly Key[] s_keys = Enum.GetValues<Key>();

    private readonly PlayedGame _game = new();
    private readonly Queue<string> _done = new();
    private Cable? _cable;

    private Engine Engine => _game.Engine;

    private bool IsAtRest =>
        MainScene.Instance is not null
        && MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main
        && Engine.Ui.Pointers.Find(Engine.Ui.WindowSize / 2) is null;

    public void Dispose()
    {
        _cable?.Dispose();
        _game.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Random_input_breaks_nothing_and_Escape_leads_back_to_the_port(bool isVeteran)
    {
        _game.Logged.ExpectLostLink();
        Engine.Ui.WindowSize = new Vector2(1200, 900);
        if (isVeteran)
        {
            _game.LogIn();
            Tools.Veteran.Promote(_game.World, _game.PlayerId);
            _game.Restart();
            Engine.Ui.WindowSize = new Vector2(1200, 900);
        }
        _cable = _game.LogInByCable();
        var random = new Random(s_seed);
        for (int i = 1; i <= s_steps; i++)
        {
            Step(random);
            if (_game.Logged.Unexpected.FirstOrDefault() is { } error)
                Assert.Fail($"{error}\nafter {string.Join(", ", _done)}");
            if (i % 30 == 0)
                GoHome();
        }
        GoHome();
    }

    private void Step(Random random)
    {
        switch (random.Next(100))
        {
            case < 60:
                Button[] buttons = [.. Buttons()];
                if (buttons.Length > 0 && buttons[random.Next(buttons.Length)] is var button && PlaceOf(button) is { } place)
                    Click(place, button.Node.Name);
                break;
            case < 70:
                Click(Anywhere(random), "the screen");
                break;
            case < 76:
                Note("drag");
                Vector2 from = Anywhere(random),
                    way = Anywhere(random) - from;
                for (int i = 0; i <= 10; i++)
                    Point(from + way * i / 10, isDown: i < 10);
                break;
            case < 82:
                Note("wheel");
                Engine.Input.Update(
                    [new PointerState(PointerState.Mouse, Anywhere(random), IsDown: false)],
                    new Vector2(0, random.Next(-2, 3))
                );
                break;
            case < 95:
                Press(random.Next(3) == 0 ? Key.Escape : s_keys[random.Next(s_keys.Length)]);
                break;
            case < 98:
                Note("wait");
                _game.Play(seconds: 3, frameLength: 0.1);
                break;
            default:
                Note("cut cable");
                _cable!.Cut();
                _game.Play(seconds: random.Next(1, 6), frameLength: 0.1);
                _cable.Mend();
                break;
        }
        _game.Play(random.NextDouble(), frameLength: 0.05);
    }

    /// <summary>Escape closes what is open and steps back; a battle is left by its buttons.</summary>
    private void GoHome()
    {
        for (int i = 0; i < 60 && !IsAtRest; i++)
        {
            _game.PlayUntil(
                () => !Engine.Ui.Locks.IsLocked,
                $"the lock of {string.Join(", ", Engine.Ui.Locks.Holders)} after {string.Join(", ", _done)}"
            );
            if (WayOut() is { } button && (MainScene.Instance is null || i % 3 == 2))
                Click(PlaceOf(button)!.Value, button.Node.Name);
            else
                Press(Key.Escape);
            // The server answers in real time.
            Engine.PlayUntil(() => IsAtRest, 0.3);
            _game.Play(seconds: 1, frameLength: 0.1);
        }
        Assert.True(
            IsAtRest,
            $"no way back from {Engine.Scenes.Main.Name} with {Engine.Ui.Pointers.Find(Engine.Ui.WindowSize / 2)} after {string.Join(", ", _done)}"
        );
    }

    private Button? WayOut() =>
        s_waysOut.Select(name => Buttons().LastOrDefault(button => button.Node.Name == name)).OfType<Button>().FirstOrDefault();

    private IEnumerable<Button> Buttons() =>
        Engine
            .Ui.DrawList.Items.ToArray()
            .Select(item => item.Widget.Node.Get<Button>())
            .OfType<Button>()
            .Distinct()
            .Where(button => button.IsShown && !s_spared.Contains(button.Node.Name) && IsOnTop(button));

    private bool IsOnTop(Button button) => PlaceOf(button) is { } place && Engine.Ui.Pointers.Find(place)?.Node == button.Node;

    private Vector2? PlaceOf(Button button)
    {
        foreach (DrawItem item in Engine.Ui.DrawList.Items)
            if (
                item.Widget.Node == button.Node
                && item.Placement.Apply(item.Widget.Rect.Center) is var middle
                && item.Clip.Contains(middle)
            )
                return middle;
        return null;
    }

    private Vector2 Anywhere(Random random) => new Vector2(random.NextSingle(), random.NextSingle()) * Engine.Ui.WindowSize;

    private void Click(Vector2 at, string what)
    {
        Note(what);
        Point(at, isDown: true);
        Point(at, isDown: false);
    }

    private void Point(Vector2 at, bool isDown)
    {
        Engine.Input.Update([new PointerState(PointerState.Mouse, at, isDown)]);
        _game.Play(seconds: 0.02, frameLength: 0.02);
    }

    private void Press(Key key)
    {
        Note(key.ToString());
        // As the window does.
        if (key == Key.Escape && Engine.Ui.Focus is { } field)
            field.Press(EditKey.Escape);
        Engine.Input.Update([], keysDown: [key]);
        _game.Play(seconds: 0.02, frameLength: 0.02);
        Engine.Input.Update([]);
    }

    private void Note(string step)
    {
        _done.Enqueue(step);
        if (_done.Count > 25)
            _done.Dequeue();
    }

    private static int Setting(string name, int usual) => int.TryParse(Environment.GetEnvironmentVariable(name), out int set) ? set : usual;
}
