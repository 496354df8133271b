/*
 * Joins a TextEditor, which holds text, caret and selection, to a label and two boxes that show
 * them. Letters from Write pass one by one through Take, which filters them; keys from Press go to
 * the editor first and to PressOther if it has no use for them. Each path ends in Show, which lays
 * out the label, scrolls it and places the marks, and Changed is raised after that. Focus itself
 * is kept by Engine.Ui, which HasFocus asks.
 */
using System.Numerics;

namespace Keel;

/// <summary>
/// Limits what Take lets through, so typing and pasting alike; text set through Text or SetSilently
/// is not held to it.
/// </summary>
public enum TextKind
{
    Any,

    /// <summary>Digits only.</summary>
    Count,

    /// <summary>Digits, a sign and a point.</summary>
    Number,

    /// <summary>Letters of any language, digits and "_".</summary>
    Name,

    /// <summary>Shows dots in place of letters.</summary>
    Password,
}

/// <summary>A field to type in. Chinese and Korean come from the system's own input method.</summary>
public sealed class TextInput : Component
{
    private const float BlinkSeconds = 1.06f,
        CaretWidth = 3;

    private readonly TextEditor _editor = new();
    private Box? _caret,
        _selection;
    /// <summary>
    /// Real time of the last Show. Blinking counts from here, so the caret stands lit right after
    /// each edit or move.
    /// </summary>
    private double _movedAt;
    /// <summary>
    /// How far a long line is pushed to the left, and the width of the surrounding widget when it
    /// was last laid out.
    /// </summary>
    private float _scrolled,
        _viewWidth;
    private string _hint = "";

    /// <summary>Shows the text; the first one below the node as long as none is named.</summary>
    public Label? Label { get; set; }

    public TextKind Kind { get; set; }

    /// <summary>0 is no limit.</summary>
    public int MaxLength { get; set; }

    /// <summary>Enter makes a new line instead of submitting.</summary>
    public bool ManyLines { get; set; }

    /// <summary>Stands there, dimmed, while nothing is typed.</summary>
    [NameOf("text")]
    public string Hint
    {
        get => _hint;
        set => SetHint(value);
    }

    public Color HintColor { get; set; } = new(1, 1, 1, 0.4f);

    public Color TextColor { get; set; } = Color.White;

    public Color SelectionColor { get; set; } = new(0.3f, 0.55f, 0.85f, 0.6f);

    /// <summary>Shows while the field has the keys.</summary>
    public Widget? FocusMark { get; set; }

    /// <summary>Looks at each letter before it is taken: gives it back, another one, or '\0' for none.</summary>
    public Func<string, int, char, char>? Validator { get; set; }

    public Signal<string> Changed { get; } = new();

    public Signal<string> Submitted { get; } = new();

    public Signal<bool> FocusChanged { get; } = new();

    /// <summary>The player has left the field with Escape.</summary>
    public Signal Escaped { get; } = new();

    public bool HasFocus => Engine.Ui.Focus == this;

    public string Text
    {
        get => _editor.Text;
        set
        {
            if (SetTo(value))
                Changed.Raise(_editor.Text);
        }
    }

    public void SetSilently(string text) => SetTo(text);

    public void Focus() => Engine.Ui.SetFocus(this);

    /// <summary>Takes letters as if they were typed.</summary>
    public void Write(string letters)
    {
        // Compared at the end so that a whole string raises Changed once, and not at all if Take
        // refused every letter.
        string before = _editor.Text;
        foreach (char c in letters)
            Take(c);
        Show();
        if (before != _editor.Text)
            Changed.Raise(_editor.Text);
    }

    public void Press(EditKey key, bool select = false)
    {
        string before = _editor.Text;
        if (!_editor.Press(key, select))
            PressOther(key, select);
        Show();
        if (before != _editor.Text)
            Changed.Raise(_editor.Text);
    }

    internal void OnFocus(bool has)
    {
        // The caret goes to the end; a press on the field moves it again afterwards.
        if (has)
            _editor.MoveTo(_editor.Text.Length, select: false);
        if (IsCreated)
            Show();
        FocusChanged.Raise(has);
    }

    protected override void OnCreated()
    {
        Label ??= Node.GetBelow<Label>();
        if (Label is null)
            return;
        // Typed text has to appear letter by letter, even where it looks like markup.
        Label.Markup = false;
        if (!ManyLines)
            Label.MaxLines = 1;
        // Goes in before the caret, whose place is read from the label's index only after this
        // mark has been put at 0.
        _selection = AddMark("Selection", SelectionColor, 0);
        _caret = AddMark("Caret", TextColor, Label.Node.Index + 1);
        TouchArea touch = Node.GetOrAdd<TouchArea>();
        touch.Pressed.Add(OnPressed);
        touch.Dragged.Add(_ => PutCaret(select: true));
        Show();
    }

    protected override void OnHidden()
    {
        if (HasFocus)
            Engine.Ui.SetFocus(null);
    }

    protected override void OnFrame()
    {
        if (_caret is null)
            return;
        // Another width changes how much of the line fits, so the scroll has to be worked out
        // anew.
        if (Label!.Node.Parent?.Widget is { } view && view.Width != _viewWidth)
        {
            _viewWidth = view.Width;
            Show();
        }
        // Lit for the first 0.53 seconds of each 1.06.
        bool on = HasFocus && (Engine.Time.RealNow - _movedAt) % BlinkSeconds < BlinkSeconds / 2;
        if (_caret.Node.Active != on)
            _caret.Node.Active = on;
    }

    /// <summary>
    /// One dot for each char, so that positions in the label's layout are also positions in the
    /// editor's text.
    /// </summary>
    private string Shown => Kind == TextKind.Password ? new string('•', _editor.Text.Length) : _editor.Text;

    private void OnPressed()
    {
        // Focus comes first because gaining it sends the caret to the end, which would undo the
        // place pressed.
        Focus();
        PutCaret(select: false);
    }

    private void PutCaret(bool select)
    {
        // An empty field may be showing its hint, whose letters are no positions in the text.
        if (Label is null || _editor.Text.Length == 0)
            return;
        Vector2 topLeft = LabelTopLeft(),
            point = Node.TouchArea!.PointerAt;
        // The layout counts down from the label's top left corner while the pointer's y runs
        // upwards, hence the turned difference.
        _editor.MoveTo(Label.Layout.IndexAt(new Vector2(point.X - topLeft.X, topLeft.Y - point.Y), _editor.Text.Length), select);
        Show();
    }

    private void PressOther(EditKey key, bool select)
    {
        switch (key)
        {
            case EditKey.Up or EditKey.Down when ManyLines && Label is not null:
                float line = Label.Layout.LineStep * (key == EditKey.Up ? -1 : 1);
                // Looks for the letter one line step above or below the caret's present place, so
                // the column is kept by distance and not by letter count.
                _editor.MoveTo(
                    Label.Layout.IndexAt(Label.Layout.CaretAt(_editor.Caret) + new Vector2(0, line), _editor.Text.Length),
                    select
                );
                break;
            case EditKey.Enter when ManyLines:
                // By way of Write, so that the line break too is subject to MaxLength and
                // Validator.
                Write("\n");
                break;
            case EditKey.Enter:
                Submitted.Raise(_editor.Text);
                break;
            case EditKey.Escape:
                // Focus is given up before the signal, so handlers already find the field without
                // it.
                Engine.Ui.SetFocus(null);
                Escaped.Raise();
                break;
            // A password never reaches the clipboard; with this kind, neither copy nor cut does
            // anything.
            case EditKey.Copy or EditKey.Cut when _editor.HasSelection && Kind != TextKind.Password:
                Engine.Ui.Clipboard.Text = _editor.Selected;
                if (key == EditKey.Cut)
                    _editor.Replace("");
                break;
            case EditKey.Paste:
                Write(Engine.Ui.Clipboard.Text);
                break;
        }
    }

    private void Take(char c)
    {
        // Drops tabs and other control characters; line breaks pasted into a field of one line
        // vanish, and its text runs together.
        if (char.IsControl(c) && !(c == '\n' && ManyLines))
            return;
        // A full field still takes a letter while something is selected, since that letter
        // replaces the selection.
        if (!_editor.HasSelection && MaxLength > 0 && _editor.Text.Length >= MaxLength)
            return;
        // For Number, "-" fits only with the caret at the start and "." only once: "-1.5" can be
        // typed, "1-" can't. Name lets surrogates through because letters beyond 16 bits arrive as
        // two chars, neither of which counts as a letter alone.
        bool fits = Kind switch
        {
            TextKind.Count => char.IsAsciiDigit(c),
            TextKind.Number => char.IsAsciiDigit(c) || c == '-' && _editor.Caret == 0 || c == '.' && !_editor.Text.Contains('.'),
            TextKind.Name => char.IsLetterOrDigit(c) || char.IsSurrogate(c) || c == '_',
            _ => true,
        };
        if (!fits)
            return;
        // Runs after the check of the kind, so what it gives back is not checked against Kind
        // again.
        if (Validator is not null)
            c = Validator(_editor.Text, _editor.Caret, c);
        if (c != '\0')
            _editor.Replace(c.ToString());
    }

    /// <summary>
    /// Replaces everything without Take's filters or MaxLength. The result tells the Text setter
    /// whether there is a change to raise.
    /// </summary>
    private bool SetTo(string text)
    {
        if (_editor.Text == text)
            return false;
        _editor.Set(text);
        if (IsCreated)
            Show();
        return true;
    }

    private void SetHint(string hint)
    {
        _hint = hint;
        if (IsCreated)
            Show();
    }

    /// <summary>
    /// The mark becomes a neighbour of the label, not its child, and stays off until it is needed.
    /// </summary>
    private Box AddMark(string name, Color color, int index)
    {
        var node = new Node(name, Label!.Node.Parent, active: false);
        Box box = node.Add<Box>(b => b.Color = color);
        node.Index = index;
        return box;
    }

    private Vector2 LabelTopLeft()
    {
        Rect rect = Label!.RectIn(Node);
        return new Vector2(rect.Min.X, rect.Max.Y);
    }

    /// <summary>Moves a long line so that the caret stays within the widget around the label.</summary>
    private void KeepCaretInView(float caret)
    {
        if (ManyLines || Label!.Node.Parent?.Widget is not { } view)
            return;
        float room = Math.Max(0, view.Width - CaretWidth * 2);
        // The first clamp brings the caret into view, the second leaves no gap behind the text. In
        // a view of 200 the room is 194: a caret at 250 in a line of 300 scrolls by 56, and going
        // back to 20 scrolls to 20.
        _scrolled = Math.Clamp(_scrolled, caret - room, caret);
        _scrolled = Math.Clamp(_scrolled, 0, Math.Max(0, Label.Layout.Size.X - room));
        Vector3 at = Label.Node.LocalPosition;
        // The position is that of the label's pivot, so the pivot's share of the width is added to
        // bring the left edge to the wanted place.
        Label.Node.LocalPosition = at with { X = view.Rect.Min.X - _scrolled + Label.Width * Label.Pivot.Part().X };
    }

    /// <summary>Writes the text, and puts caret and selection where the letters now stand.</summary>
    private void Show()
    {
        if (Label is null || _caret is null || _selection is null)
            return;
        _movedAt = Engine.Time.RealNow;
        bool isEmpty = _editor.Text.Length == 0;
        // The hint is a key into the texts and gives way as soon as the field has the focus, even
        // before a letter is typed.
        Label.Text = isEmpty
            ? HasFocus
                ? ""
                : Engine.Texts[_hint]
            : Shown;
        Label.Color = isEmpty ? HintColor : TextColor;
        if (FocusMark.Exists())
            FocusMark.Node.Active = HasFocus;

        // Read only after the text is set, since caret and mark are measured in the new layout.
        TextLayout layout = Label.Layout;
        Vector2 caret = layout.CaretAt(_editor.Caret),
            mark = layout.CaretAt(_editor.Mark);
        // Has to run before the corner is read, because it moves the label.
        KeepCaretInView(caret.X);
        Vector2 topLeft = LabelTopLeft();
        _caret.Size = new Vector2(CaretWidth, layout.FontSize * 1.15f);
        _caret.Node.LocalPosition = InParent(topLeft + new Vector2(caret.X + 1, -caret.Y));
        // A single box can't cover several lines, so a selection that spans lines is kept but not
        // drawn.
        bool selects = HasFocus && _editor.HasSelection && mark.Y == caret.Y;
        _selection.Node.Active = selects;
        if (!selects)
            return;
        _selection.Size = new Vector2(MathF.Abs(mark.X - caret.X), layout.FontSize * 1.25f);
        _selection.Node.LocalPosition = InParent(topLeft + new Vector2((mark.X + caret.X) / 2, -caret.Y));

        // Points are worked out in this node's space, but the marks lie below the label's parent,
        // so they go through world space.
        Vector3 InParent(Vector2 point) => _caret.Node.Parent!.WorldPose.ToInside(Node.WorldPose.ToOutside(new Vector3(point, 0)));
    }
}
