using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>What a lesson lays over the battle screen: the teacher's words with their keys, the marks, the film and the way out.</summary>
[Single(NewestWins = true)]
public sealed class LessonScreen : Component
{
    public Node Coach = null!;
    public Label Title = null!,
        Words = null!;
    public Node Keys = null!;
    public Template KeyHint = null!;
    public BattleTutorialProgressBar ProgressBar = null!;

    /// <summary>Lies around the control that has to be pressed.</summary>
    public ControlMark ButtonClickTip = null!;

    /// <summary>Shows where a ship is, also while she is out of view.</summary>
    public HudFollower Pointer = null!;

    /// <summary>Shows where to hit a ship.</summary>
    public ArmorBodyTutorial Armor = null!;

    /// <summary>Shown for a moment when a step is done.</summary>
    public Flash FinishTip = null!;
    public Cinema Cinema = null!;

    private KeyAction _key;

    /// <summary>The actions that the words name.</summary>
    public IEnumerable<KeyAction> NamedActions { get; private set; } = [];

    /// <summary>The key of the words that are shown.</summary>
    public string Line { get; private set; } = "";

    public ScriptOverlay Overlay => field ??= Node.Need<ScriptOverlay>();

    /// <summary>The keys in the words are taken from the table of controls.</summary>
    /// <param name="key">The action that stands in them as "{0}".</param>
    public void Say([NameOf("text")] string line, KeyAction key = KeyAction.None)
    {
        (Line, _key) = (line, key);
        Coach.Active = true;
        Coach.RestartTweens();
        FillWords();
    }

    public void PointAt(Node? target)
    {
        Pointer.Target = target;
        Pointer.Node.Active = target is not null;
    }

    public void OpenMenu()
    {
        if (!Cinema.IsPlaying && BattleManager.Current is { IsBattleEnd: false })
            UiRoot.Open<LessonMenu>("LessonMenu");
    }

    private void OnLanguageChanged() => FillWords();

    private void FillWords()
    {
        if (Line.Length == 0)
            return;
        string text = Engine.Texts[Line].Replace("{0}", $"{{{_key}}}");
        Words.Text = KeyNames.Fill(text);
        NamedActions = [.. KeyNames.In(text)];
        Keys.FillRows(KeyHint, NamedActions, static (hint, action) => hint.Need<Hotkey>().Action = action);
    }
}
