/*
 * Splits the text of a tree file into tokens and builds a TreeFile from them, without looking up a
 * class or template; TemplateBinder does that later. Read makes a reader for one file and sets
 * _place before each line, so that nodes, settings and problems carry the right line number.
 * ReadLine finds the parent by indent on the _open stack and hands the tokens to ReadParameters,
 * ReadNode or ReadParts. A mistake is reported and reading goes on.
 */
using System.Text;

namespace Keel;

/// <summary>Reads tree files: a line is a node, deeper lines are its children. docs/engine.md describes the format.</summary>
internal sealed class TreeReader
{
    /// <summary>
    /// Bare words that are settings even right after the node's name; without this list 'Door off'
    /// would take 'off' for the kind. TemplateBinder.ApplyToNode handles the same words.
    /// </summary>
    private static readonly string[] s_switches = ["off", "on", "slot", "template"];

    private readonly List<ContentProblem> _problems;
    private readonly TreeFile _file;
    /// <summary>
    /// The last node and its ancestors, with indents that strictly grow towards the top of the
    /// stack.
    /// </summary>
    private readonly Stack<(int Indent, TreeLine Line)> _open = new();
    private Place _place;

    private TreeReader(ContentFile source, List<ContentProblem> problems)
    {
        _file = new TreeFile(source);
        _problems = problems;
    }

    public static TreeFile Read(ContentFile source, List<ContentProblem> problems)
    {
        var reader = new TreeReader(source, problems);
        int number = 0;
        foreach (ReadOnlySpan<char> line in source.ReadText().AsSpan().EnumerateLines())
        {
            reader._place = new Place(source.Path, ++number);
            reader.ReadLine(line);
        }
        return reader._file;
    }

    private void ReadLine(ReadOnlySpan<char> line)
    {
        int indent = 0;
        while (indent < line.Length && line[indent] == ' ')
            indent++;
        if (indent < line.Length && line[indent] == '\t')
        {
            Report("indent with spaces, not with tabs");
            return;
        }
        List<Token> tokens = Split(line[indent..]);
        // Blank lines and comments return before the stack is touched, so their indent does not
        // end a node.
        if (tokens.Count == 0)
            return;
        // Only at the left edge is 'with' special; deeper it is an ordinary node name.
        if (indent == 0 && tokens[0].Is("with"))
        {
            ReadParameters(tokens);
            return;
        }

        // Only deeper or not deeper counts, not the number of spaces. With 0, 2 and 4 open, a line
        // at 2 closes 4 and 2, and its parent is the node at 0.
        while (_open.Count > 0 && _open.Peek().Indent >= indent)
            _open.Pop();
        TreeLine? parent = _open.Count > 0 ? _open.Peek().Line : null;
        // A line that begins with a colon extends the node above and is not pushed, so it never
        // becomes a parent.
        if (tokens[0].IsColon)
        {
            if (parent is null)
                Report("a component needs a node above it");
            else
                ReadParts(parent, tokens, 0);
            return;
        }
        if (tokens[0].Name is not null)
        {
            Report($"a line begins with the name of a node, not with a setting like '{tokens[0].Name}='");
            return;
        }
        var node = new TreeLine(tokens[0].Text, _place);
        (parent?.Children ?? _file.Roots).Add(node);
        _open.Push((indent, node));
        ReadNode(node, tokens);
    }

    /// <summary>
    /// In 'with size=3 title', size defaults to '3' and title must be given. 'title=' has an empty
    /// default, not null, so it may be left out. Of two equal names the first stays.
    /// </summary>
    private void ReadParameters(List<Token> tokens)
    {
        if (_file.Roots.Count > 0)
            Report("'with' stands before the first node");
        foreach (Token token in tokens[1..])
            if (!_file.Parameters.TryAdd(token.Name ?? token.Text, token.Name is null ? null : token.Text))
                Report($"'{token.Name ?? token.Text}' is there twice");
    }

    private void ReadNode(TreeLine node, List<Token> tokens)
    {
        int i = 1;
        for (; i < tokens.Count && !tokens[i].IsColon; i++)
        {
            Token token = tokens[i];
            // Only the second word can be the kind. Further bare words become settings with the
            // value 'on'.
            if (i == 1 && token.Name is null && !Array.Exists(s_switches, token.Is))
                node.Kind = token.Text;
            else
                node.Settings.Add(ToSetting(token));
        }
        ReadParts(node, tokens, i);
    }

    /// <summary>A colon and a class begin a component; a colon and settings go on with what the node has last.</summary>
    private void ReadParts(TreeLine node, List<Token> tokens, int i)
    {
        List<Setting> settings = node.Parts.Count > 0 ? node.Parts[^1].Settings : node.Settings;
        for (; i < tokens.Count; i++)
        {
            if (!tokens[i].IsColon)
            {
                settings.Add(ToSetting(tokens[i]));
            }
            else if (i + 1 == tokens.Count || tokens[i + 1].IsColon)
            {
                Report("a colon is followed by a component class");
            }
            else if (tokens[i + 1].Name is null)
            {
                // Stepping over the class name here keeps the next round from adding it as a
                // switch. A colon before a setting needs no step: the next round adds that setting
                // to the current list.
                var part = new TreePart(tokens[++i].Text, _place);
                node.Parts.Add(part);
                settings = part.Settings;
            }
        }
    }

    private Setting ToSetting(Token token) =>
        token.Name is null ? new Setting(token.Text, "on", _place) : new Setting(token.Name, token.Text, _place);

    private void Report(string text) => _problems.Add(new ContentProblem(_place.File, _place.Line, text));

    /// <summary>A word, or a setting if it has a name. A setting's text is as written, with its quotes.</summary>
    private readonly record struct Token(string? Name, string Text, bool IsColon = false)
    {
        public bool Is(string word) => !IsColon && Name is null && Text.Equals(word, StringComparison.OrdinalIgnoreCase);
    }

    private List<Token> Split(ReadOnlySpan<char> line)
    {
        var tokens = new List<Token>();
        for (int i = 0; i < line.Length; )
        {
            if (line[i] == ' ')
            {
                i++;
                continue;
            }
            if (line[i..].StartsWith("//"))
                break;
            // A colon or '//' counts only where a token begins; in 'a:b' or 'a//b' it is part of
            // the word.
            if (line[i] == ':')
            {
                tokens.Add(new Token(null, ":", IsColon: true));
                i++;
                continue;
            }
            int start = i,
                equals = -1;
            bool quoted = false;
            // Quotes may open in mid-token, so 'text="a b"' is one token. An escaped quote does
            // not close them, and only the first '=' outside quotes separates the name: 'a=b=c' is
            // a with 'b=c'.
            for (; i < line.Length && (quoted || line[i] != ' '); i++)
            {
                if (line[i] == '"')
                    quoted = !quoted;
                else if (line[i] == '\\' && quoted && i + 1 < line.Length)
                    i++;
                else if (line[i] == '=' && !quoted && equals < 0)
                    equals = i;
            }
            // The token then runs to the end of the line and is still used.
            if (quoted)
                Report("a quote is not closed");
            ReadOnlySpan<char> token = line[start..i];
            // Bare words lose their quotes at once. A setting's value keeps them, because
            // Substitution must see what is quoted when names are replaced.
            if (equals < 0)
                tokens.Add(new Token(null, Unquote(token)));
            else if (equals == start)
                Report("a setting needs a name before '='");
            else
                tokens.Add(new Token(line[start..equals].ToString(), line[(equals + 1)..i].ToString()));
        }
        return tokens;
    }

    /// <summary>The text without its quotes; inside them <c>\n</c>, <c>\"</c> and <c>\\</c> mean what they do in code.</summary>
    public static string Unquote(ReadOnlySpan<char> raw)
    {
        if (!raw.Contains('"'))
            return raw.ToString();
        var text = new StringBuilder(raw.Length);
        bool quoted = false;
        for (int i = 0; i < raw.Length; i++)
        {
            // Quotes are dropped wherever they stand. After a backslash inside them 'n' becomes a
            // line break and any other character stands for itself; outside quotes a backslash is
            // kept.
            if (raw[i] == '"')
                quoted = !quoted;
            else if (raw[i] == '\\' && quoted && i + 1 < raw.Length)
                text.Append(raw[++i] == 'n' ? '\n' : raw[i]);
            else
                text.Append(raw[i]);
        }
        return text.ToString();
    }
}
