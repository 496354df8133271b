using System.Numerics;

namespace Keel;

/// <summary>All that widgets share: the window's size, text measuring, sprites, touches, and the list of what is drawn.</summary>
public sealed class Ui
{
    /// <summary>
    /// In pixels: Chinese letters cannot be read below it. In a small window, text that would be smaller is drawn so large. Only
    /// what would be cut may be a pixel smaller.
    /// </summary>
    public const float SmallestText = 12;

    private readonly List<Screen> _screens = [];

    internal Ui(Engine engine)
    {
        Sprites = new SpriteLibrary(engine);
        Pointers = new PointerRouter(this, engine);
        Keyboard = new KeyboardNavigation(this, engine);
    }

    /// <summary>The window in pixels; without a window, the one that is laid out for.</summary>
    public Vector2 WindowSize { get; set; } = new(1920, 1080);

    /// <summary>Measures text. A host that draws brings one that knows the fonts.</summary>
    public ITextShaper Text { get; set; } = new PlainTextShaper();

    public SpriteLibrary Sprites { get; }

    /// <summary>What shows now, from back to front.</summary>
    public DrawList DrawList { get; } = new();

    public PointerRouter Pointers { get; }

    public KeyboardNavigation Keyboard { get; }

    public InputLocks Locks { get; } = new();

    /// <summary>The player pressed Escape, and no <see cref="EscapeKey"/> was there to take it.</summary>
    public Signal Escaped { get; } = new();

    /// <summary>The clip that buttons play when they are clicked, or an empty text.</summary>
    public string ClickSound { get; set; } = "";

    internal Button? ClickedButton { get; set; }

    public Clipboard Clipboard { get; set; } = new();

    internal List<Toggle> Toggles { get; } = [];

    /// <summary>The text input that gets the keys, or null.</summary>
    public TextInput? Focus { get; private set; }

    /// <summary>The screens from back to front.</summary>
    public IReadOnlyList<Screen> Screens => _screens;

    public void SetFocus(TextInput? input)
    {
        if (Focus == input)
            return;
        TextInput? last = Focus;
        Focus = input;
        last?.OnFocus(false);
        input?.OnFocus(true);
    }

    /// <summary>Lays everything out and lists what shows. Each frame does it once; call it to measure sooner.</summary>
    public void Arrange() => DrawList.Build(_screens);

    internal void Add(Screen screen) => _screens.Insert(_screens.FindLastIndex(other => other.Order <= screen.Order) + 1, screen);

    internal void Remove(Screen screen) => _screens.Remove(screen);
}

/// <summary>What was copied. A window hands on to the system's.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
