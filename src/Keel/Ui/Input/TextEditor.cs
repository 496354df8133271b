/*
 * Caret and mark are indexes into the text, and what lies between them is selected. Press turns a
 * key into a new place through Step or Word and hands it to MoveTo, or sets the mark and lets
 * Replace cut out the selection. Both ends stay within 0 and the text's length, which the slicing
 * relies on.
 */
namespace Keel;

/// <summary>Keys that edit text; the window turns its keyboard's into these.</summary>
public enum EditKey
{
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    WordLeft,
    WordRight,
    Backspace,
    Delete,
    Enter,
    Escape,
    SelectAll,
    Copy,
    Cut,
    Paste,
}

/// <summary>A text being edited: its caret, its selection, and what keys do to them.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection; where the caret stands, nothing is selected.</summary>
    public int Mark { get; private set; }

    public bool HasSelection => Caret != Mark;

    public string Selected => Text[Math.Min(Caret, Mark)..Math.Max(Caret, Mark)];

    public void Set(string text)
    {
        Text = text;
        Caret = Mark = text.Length;
    }

    public void SelectAll() => (Mark, Caret) = (0, Text.Length);

    public void MoveTo(int index, bool select)
    {
        Caret = Math.Clamp(index, 0, Text.Length);
        // An index between the two halves of a surrogate pair goes back before the pair, so no
        // edit splits a letter.
        if (Caret > 0 && Caret < Text.Length && char.IsLowSurrogate(Text[Caret]))
            Caret--;
        if (!select)
            Mark = Caret;
    }

    public void Replace(string with)
    {
        int from = Math.Min(Caret, Mark),
            to = Math.Max(Caret, Mark);
        // With nothing selected both ends are equal, so this inserts at the caret.
        Text = string.Concat(Text.AsSpan(0, from), with, Text.AsSpan(to));
        Caret = Mark = from + with.Length;
    }

    /// <summary>True if the key means something for a text of any kind.</summary>
    public bool Press(EditKey key, bool select)
    {
        switch (key)
        {
            case EditKey.Left:
                // Without select, a selection collapses to its near end: with 2 to 5 selected,
                // Left goes to 2.
                MoveTo(HasSelection && !select ? Math.Min(Caret, Mark) : Step(-1), select);
                return true;
            case EditKey.Right:
                MoveTo(HasSelection && !select ? Math.Max(Caret, Mark) : Step(1), select);
                return true;
            case EditKey.WordLeft:
                MoveTo(Word(-1), select);
                return true;
            case EditKey.WordRight:
                MoveTo(Word(1), select);
                return true;
            case EditKey.Home:
                // The search starts before the caret, so a line break right at it isn't taken for
                // the line's start. In "ab\ncd" with the caret at 4 it finds 2 and goes to 3.
                MoveTo(Text.LastIndexOf('\n', Math.Max(0, Caret - 1), Math.Max(0, Caret)) + 1, select);
                return true;
            case EditKey.End:
                int end = Text.IndexOf('\n', Caret);
                MoveTo(end < 0 ? Text.Length : end, select);
                return true;
            case EditKey.Backspace:
                // The letter is selected first and then removed; at the text's start Step stays at
                // 0 and nothing goes.
                if (!HasSelection)
                    Mark = Step(-1);
                Replace("");
                return true;
            case EditKey.Delete:
                if (!HasSelection)
                    Mark = Step(1);
                Replace("");
                return true;
            case EditKey.SelectAll:
                SelectAll();
                return true;
            default:
                return false;
        }
    }

    /// <summary>The place one letter on; letters of two parts are passed as one.</summary>
    private int Step(int way)
    {
        int next = Math.Clamp(Caret + way, 0, Text.Length);
        return next > 0 && next < Text.Length && char.IsLowSurrogate(Text[next]) ? next + way : next;
    }

    /// <summary>
    /// Passes what is no letter or digit, then the word: in "ab, cd" from 2 to the right it ends at
    /// 6.
    /// </summary>
    private int Word(int way)
    {
        int i = Caret;
        while (HasMore() && !char.IsLetterOrDigit(Ahead()))
            i += way;
        while (HasMore() && char.IsLetterOrDigit(Ahead()))
            i += way;
        return i;

        bool HasMore() => way < 0 ? i > 0 : i < Text.Length;
        char Ahead() => Text[way < 0 ? i - 1 : i];
    }
}
