using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tests.Hub;

/// <summary>Clicks, drags, types and presses keys at random.</summary>
internal sealed class CarelessPlayer(PlayedGame game, Random random)
{
    /// <summary>Ways out of the port, which have tests of their own.</summary>
    private static readonly string[] s_spared = ["Account", "Exit"];

    /// <summary>What leads out of a lesson, from a battle to its result and the port, or back in after a lost link.</summary>
    private static readonly string[] s_waysOut = ["DropOut", "Quit", "Port", "Skip", "Continue", "Ok", "Yes", "Start"];

    private static readonly Key[] s_keys = Enum.GetValues<Key>();

    private readonly Queue<string> _done = new();

    /// <summary>How often he clicked buttons of a name.</summary>
    private readonly Dictionary<string, int> _clicks = [];

    /// <summary>How many buttons he looks at before he clicks the one that he knows least. So he gets deep into the menus.</summary>
    public int Curiosity { get; set; } = 1;

    /// <summary>What happens to him now and then.</summary>
    public Action? Accident { get; set; }

    /// <summary>His latest steps.</summary>
    public string Steps => string.Join(", ", _done);

    private Engine Engine => game.Engine;

    private bool IsAtRest =>
        MainScene.Instance is not null
        && MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main
        && Engine.Ui.Pointers.Find(Engine.Ui.WindowSize / 2) is null;

    public void Step()
    {
        switch (random.Next(100))
        {
            case < 60:
                if (Choose([.. Buttons()]) is { } button && PlaceOf(button) is { } place)
                    Click(place, button.Node.Name);
                break;
            case < 70:
                Click(Anywhere(), "the screen");
                break;
            case < 76:
                Note("drag");
                Vector2 from = Anywhere(),
                    way = Anywhere() - from;
                for (int i = 0; i <= 10; i++)
                    Point(from + way * i / 10, isDown: i < 10);
                break;
            case < 82:
                Note("wheel");
                Engine.Input.Update([new PointerState(PointerState.Mouse, Anywhere(), IsDown: false)], new Vector2(0, random.Next(-2, 3)));
                break;
            case < 95:
                Press(random.Next(3) == 0 ? Key.Escape : s_keys[random.Next(s_keys.Length)]);
                break;
            case < 98:
                Note("wait");
                game.Play(seconds: 3, frameLength: 0.1);
                break;
            default:
                Accident?.Invoke();
                break;
        }
        game.Play(random.NextDouble(), frameLength: 0.05);
    }

    /// <summary>Escape closes what is open and steps back; a battle is left by its buttons.</summary>
    public void GoHome()
    {
        for (int i = 0; i < 60 && !IsAtRest; i++)
        {
            game.PlayUntil(() => !Engine.Ui.Locks.IsLocked, $"the lock of {string.Join(", ", Engine.Ui.Locks.Holders)} after {Steps}");
            if (WayOut() is { } button && (MainScene.Instance is null || i % 3 == 2))
                Click(PlaceOf(button)!.Value, button.Node.Name);
            else
                Press(Key.Escape);
            // The server answers in real time.
            Engine.PlayUntil(() => IsAtRest, 0.3);
            game.Play(seconds: 1, frameLength: 0.1);
        }
        Assert.True(
            IsAtRest,
            $"no way back from {Engine.Scenes.Main.Name} with {Engine.Ui.Pointers.Find(Engine.Ui.WindowSize / 2)} after {Steps}"
        );
    }

    /// <summary>Adds to the steps what happened to him.</summary>
    public void Note(string step)
    {
        _done.Enqueue(step);
        if (_done.Count > 25)
            _done.Dequeue();
    }

    private Button? Choose(Button[] buttons)
    {
        if (buttons.Length == 0)
            return null;
        Button chosen = Enumerable
            .Range(0, Curiosity)
            .Select(_ => buttons[random.Next(buttons.Length)])
            .MinBy(button => _clicks.GetValueOrDefault(button.Node.Name))!;
        _clicks[chosen.Node.Name] = _clicks.GetValueOrDefault(chosen.Node.Name) + 1;
        return chosen;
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

    private Vector2 Anywhere() => new Vector2(random.NextSingle(), random.NextSingle()) * Engine.Ui.WindowSize;

    private void Click(Vector2 at, string what)
    {
        Note(what);
        Point(at, isDown: true);
        Point(at, isDown: false);
    }

    private void Point(Vector2 at, bool isDown)
    {
        Engine.Input.Update([new PointerState(PointerState.Mouse, at, isDown)]);
        game.Play(seconds: 0.02, frameLength: 0.02);
    }

    private void Press(Key key)
    {
        Note(key.ToString());
        // As the window does.
        if (key == Key.Escape && Engine.Ui.Focus is { } field)
            field.Press(EditKey.Escape);
        Engine.Input.Update([], keysDown: [key]);
        game.Play(seconds: 0.02, frameLength: 0.02);
        Engine.Input.Update([]);
    }
}
