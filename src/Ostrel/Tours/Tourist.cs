using System.Diagnostics;
using System.Numerics;
using System.Runtime;
using Keel;
using Keel.Desktop;
using Ostrel.Client.Online;

namespace Ostrel.Tours;

/// <summary>
/// Eyes and hands of a tour. He clicks with the mouse, so only on what shows and is not covered. Frames pass in real time,
/// but only those that he keeps or measures are drawn.
/// </summary>
internal sealed class Tourist(Engine engine, DesktopWindow window)
{
    private const double Patience = 100;

    /// <summary>Two quick clicks within so many pixels may be taken for a double click.</summary>
    private const float Nearby = 30;

    private readonly Stopwatch _frame = Stopwatch.StartNew();

    /// <summary>Every frame is drawn, as for a player.</summary>
    public bool Watches { get; set; }

    /// <summary>An answer of the server is on its way, and may change what a click or a key means.</summary>
    private static bool IsOutdated => OnlineManager.ServiceConnection.IsAwaitingReply;

    private StandIn Hand
    {
        get => window.StandIn ?? default;
        set => window.StandIn = value;
    }

    public void Wait(double seconds)
    {
        // What was done since the last frame does not count.
        Pass();
        for (double end = engine.Time.RealNow + seconds; engine.Time.RealNow < end; )
            Pass();
    }

    /// <summary>Waits until the game takes input again, and knows all that it has asked for.</summary>
    public void AwaitCalm() => Until(() => !engine.Ui.Locks.IsLocked && !IsOutdated, "The game is busy");

    public void See(string path) => Until(() => Shown(path).Any(), $"'{path}' does not show");

    public void Miss(string path) => Until(() => !Shown(path).Any(), $"'{path}' stays");

    public void Click(string path) => Until(() => TryClick(path), $"'{path}' can't be clicked");

    public void Click(Widget control) => Until(() => TryClick([control.Node]), $"'{control.Node.Name}' can't be clicked");

    /// <summary>Clicks whichever of the buttons is offered, the first before the others, until the goal can be clicked.</summary>
    /// <param name="onlySee">It is enough that the goal shows.</param>
    public void Reach(string goal, string[] buttons, bool onlySee = false) =>
        Until(
            () =>
            {
                if (onlySee ? Shown(goal).Any() : !IsOutdated && Place(goal) is not null)
                    return true;
                if (Array.Exists(buttons, TryClick))
                    Wait(0.3);
                return false;
            },
            $"'{goal}' was not reached"
        );

    public bool CanClick(string path) => Place(path) is not null;

    public void Point(string path, bool isDown)
    {
        Until(() => Place(path) is not null, $"'{path}' can't be touched");
        Move(Hand with { Mouse = Place(path)!.Value, IsDown = isDown });
    }

    public void Release() => Move(Hand with { IsDown = false });

    /// <summary>Drags by so many pixels: what is held, or else from the middle of the window.</summary>
    public void Drag(Vector2 way)
    {
        const int steps = 12;
        Vector2 from = Hand.IsDown ? Hand.Mouse : engine.Ui.WindowSize / 2;
        for (int i = 0; i <= steps; i++)
            Move(Hand with { Mouse = from + way * i / steps, IsDown = true });
        Release();
    }

    public void TurnWheel(float notches) => Tap(Hand with { Wheel = notches });

    /// <summary>A text field that has the focus takes the key, as it does in the window.</summary>
    public void Press(Key key)
    {
        AwaitCalm();
        if (engine.Ui.Focus is { } field && Enum.TryParse(key.ToString(), out EditKey edit))
            field.Press(edit);
        else
            Tap(With(key, isDown: true));
    }

    public void Hold(Key key, bool isDown)
    {
        if (isDown)
            AwaitCalm();
        Move(With(key, isDown));
    }

    public void Type(string text)
    {
        Until(() => engine.Ui.Focus is not null, "No field takes letters");
        engine.Ui.Focus!.Write(text);
    }

    /// <summary>Moves the captured mouse by so many pixels.</summary>
    public void Look(Vector2 way)
    {
        const int steps = 12;
        Until(() => engine.Input.Mouse.IsCaptured, "The mouse is not captured");
        for (int i = 0; i < steps; i++)
            Move(Hand with { Motion = way / steps });
        Move(Hand with { Motion = default });
    }

    /// <summary>One frame with these keys and no others, while the captured mouse moves.</summary>
    public void Play(Key[] keys, Vector2 look) =>
        Move(
            Hand with
            {
                IsDown = keys.Contains(Key.MouseLeft),
                Keys = Array.FindAll(keys, static key => key != Key.MouseLeft),
                Motion = look,
            }
        );

    public void Until(Func<bool> isDone, string failure)
    {
        for (double end = engine.Time.RealNow + Patience; !isDone(); Pass())
            if (engine.Time.RealNow > end)
                throw new TourException(failure);
    }

    public void Resize(Vector2 size)
    {
        window.Resize((int)size.X, (int)size.Y);
        Until(() => engine.Ui.WindowSize == size, "The window keeps its size");
        Wait(0.2);
    }

    /// <summary>A bare name goes to <c>out/tour</c>.</summary>
    public void TakePicture(string name)
    {
        string file = Path.GetFullPath(Path.Combine("out", "tour", Path.ChangeExtension(name, ".png")));
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        window.SavePicture(file, Elapsed());
        FindUnreadable().ForEach(Console.WriteLine);
    }

    /// <summary>Lists the texts on the screen that can't be read: those below <see cref="Ui.SmallestText"/>, and those cut short.</summary>
    private List<string> FindUnreadable()
    {
        var found = new List<string>();
        foreach (DrawItem item in engine.Ui.DrawList.Items)
        {
            (string text, float size, bool isCut) = item.Widget switch
            {
                Label label => (label.Text, label.Layout.FontSize, label.Layout.IsCut),
                Numerals number => (number.Text.ToString(), number.PrintedFontSize, false),
                _ => ("", 0, false),
            };
            if (text.Length == 0 || item.Alpha < 0.1f || !item.Widget.IsShown || IsGrowing(item.Widget.Node))
                continue;
            float pixels = size * item.Placement.Up.Length();
            if (isCut || pixels < Ui.SmallestText - 0.1f)
                found.Add($"{(isCut ? "Cut" : "Small")}, {pixels:0.0} pixels: {text} ({item.Widget.Node.Path})");
        }
        return found;

        static bool IsGrowing(Node node) => node.Get<TweenScale>() is { Enabled: true } || (node.Parent is { } parent && IsGrowing(parent));
    }

    /// <summary>Draws every frame for a while, and returns what they cost.</summary>
    public string Measure(double seconds)
    {
        var played = new List<double>(100_000);
        var bytes = new List<long>(100_000);
        var taken = new List<double>(100_000);
        for (double end = engine.Time.RealNow + seconds; engine.Time.RealNow < end; )
        {
            long before = GC.GetAllocatedBytesForCurrentThread(),
                start = Stopwatch.GetTimestamp();
            window.Frame(Elapsed());
            taken.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            played.Add(window.PlayTime.TotalMilliseconds);
        }
        return $"{played.Count / seconds:0.0} frames a second; the median one plays in {Median(played):0.00} ms, "
            + $"allocates {Median(bytes)} bytes and draws in {window.DrawCalls} calls; "
            + $"with drawing one takes {Median(taken):0} ms, the slowest {taken.Max():0} ms, of which {played.Max():0} ms in play";

        static T Median<T>(List<T> values) => values.Order().ElementAt(values.Count / 2);
    }

    /// <summary>Clicks, and returns how much longer than usual the frames take until what the click opens is there.</summary>
    public string Time(string path)
    {
        Point(path, isDown: true);
        double usual = Enumerable.Range(0, 3).Min(_ => Draw());
        Hand = Hand with { IsDown = false };
        TimeSpan compiled = JitInfo.GetCompilationTime(currentThread: true);
        double first = Draw(),
            played = window.PlayTime.TotalMilliseconds,
            compiling = (JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds,
            second = Draw();
        return $"the click plays in {played:0} ms, of which code was compiled for {compiling:0}; "
            + $"its frame takes {first:0} ms, the next {second:0}, those before {usual:0}";

        double Draw()
        {
            long start = Stopwatch.GetTimestamp();
            window.Frame(Elapsed());
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    private StandIn With(Key key, bool isDown) =>
        key == Key.MouseLeft
            ? Hand with
            {
                IsDown = isDown,
            }
            : Hand with
            {
                Keys = isDown ? [.. Hand.Keys ?? [], key] : Array.FindAll(Hand.Keys ?? [], held => held != key),
            };

    private bool TryClick(string path) => TryClick(Shown(path));

    private bool TryClick(IEnumerable<Node> nodes)
    {
        // A button that is still flying in would be gone from under the mouse.
        if (Place(nodes) is not { } at)
            return false;
        double pause = Vector2.Distance(at, Hand.Mouse) < Nearby ? PointerRouter.DoubleClickSeconds : 0.05;
        Move(Hand with { Mouse = at, IsDown = false });
        Wait(pause);
        if (IsOutdated || Place(nodes) is not { } now || Vector2.Distance(at, now) > 1)
            return false;
        Tap(Hand with { IsDown = true });
        return true;
    }

    private Vector2? Place(string path) => Place(Shown(path));

    /// <summary>Where in the window a touch reaches one of the nodes, or null.</summary>
    private Vector2? Place(IEnumerable<Node> nodes)
    {
        if (engine.Ui.Locks.IsLocked || engine.Input.Mouse.IsCaptured)
            return null;
        foreach (Node node in nodes)
        {
            if (node.Get<Widget>() is not { } widget || node.GetAbove<Screen>() is not { } screen)
                continue;
            Vector2 at = screen.ToWindow(widget.RectIn(null).Center);
            for (Node? touched = engine.Ui.Pointers.Find(at)?.Node; touched is not null; touched = touched.Parent)
                if (touched == node || touched.Get<Toggle>()?.OffMark == widget)
                    return at;
        }
        return null;
    }

    /// <summary>Each name of the path lies at any depth below the one before; copies go by the name of their template.</summary>
    private IEnumerable<Node> Shown(string path)
    {
        IEnumerable<Node> found = engine.Ui.Screens.Select(static screen => screen.Node);
        foreach (string name in path.Split('/'))
            found = found.SelectMany(Below).Where(node => node.Name == name || node.Name == name + "(Clone)");
        return found;

        static IEnumerable<Node> Below(Node node) => node.Exists() && node.Active ? node.Children.SelectMany(Below).Prepend(node) : [];
    }

    private void Tap(StandIn hand)
    {
        StandIn before = Hand;
        Move(hand);
        Move(before);
    }

    private void Move(StandIn hand)
    {
        Hand = hand;
        Pass();
    }

    private void Pass()
    {
        Thread.Sleep(Math.Max(0, 16 - (int)_frame.ElapsedMilliseconds));
        if (Watches)
            window.Frame(Elapsed());
        else
            window.Skim(Elapsed());
    }

    private double Elapsed()
    {
        double seconds = _frame.Elapsed.TotalSeconds;
        _frame.Restart();
        return seconds;
    }
}
