/*
 * Reads the text of one schema file into a SchemaFile with its messages, enums and their comments.
 * The constructor first splits the text into tokens, each with its line. ParseFile then walks them
 * by recursive descent, and all reading methods share _next, the index of the first token not yet
 * taken. Comments are tokens too, so they must be collected with Comment or TrailingComment before
 * the next Take, which would otherwise return them as words. The first error throws a
 * SchemaException, and nothing of the file is returned.
 */
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Text.RegularExpressions;

namespace Orvanta.ProtoGen;

/// <summary>Reads one schema file; docs/messages.md describes its form.</summary>
internal sealed class SchemaParser
{
    /// <summary>
    /// \G pins each match to the position asked for, so unknown text fails instead of being
    /// skipped. A word may hold dots and a minus, so "-1" is one token. The last branch, $, lets
    /// blank space at the end of the text match without a group.
    /// </summary>
    private static readonly Regex s_tokens = new(
        """\G\s*(?:(?<comment>//[^\n]*)|(?<text>"(?:[^"\\]|\\.)*")|(?<word>[\w.-]+)|(?<sign>[{}\[\]=;])|$)"""
    );

    private readonly string _path;
    private readonly List<Token> _tokens = [];
    private readonly SchemaFile _file;
    /// <summary>
    /// Moves forward only, so a parser instance serves for one pass over its tokens.
    /// </summary>
    private int _next;

    private SchemaParser(string path, string text)
    {
        _path = path;
        _file = new SchemaFile(path);
        Split(text);
    }

    public static SchemaFile Parse(string path, string text) => new SchemaParser(path, text).ParseFile();

    private void Split(string text)
    {
        int line = 0;
        int counted = 0;
        for (int at = 0; at < text.Length; )
        {
            Match match = s_tokens.Match(text, at);
            Group group = new[] { "comment", "text", "word", "sign" }.Select(name => match.Groups[name]).FirstOrDefault(g => g.Success);
            for (int end = group?.Index ?? at; counted < end; counted++)
                line += text[counted] == '\n' ? 1 : 0;
            if (!match.Success)
                throw new SchemaException(new SourceLine(_path, line), "what stands here is no schema text");
            if (group is not null)
                _tokens.Add(new Token(group.Value, line));
            at = match.Index + match.Length;
            if (group is null)
                break;
        }
    }

    private SchemaFile ParseFile()
    {
        while (true)
        {
            // Comments are taken before the test for the end, so a file that closes with a
            // comment, or holds no tokens, ends normally.
            string comment = Comment();
            if (_next == _tokens.Count)
                return _file;
            SourceLine line = Line();
            switch (Take())
            {
                case "message":
                    _file.Messages.Add(ParseMessage(comment, line));
                    break;
                case "enum":
                    _file.Enums.Add(ParseEnum(null, comment, line));
                    break;
                default:
                    throw new SchemaException(line, "expected 'message' or 'enum'");
            }
        }
    }

    private MessageDeclaration ParseMessage(string comment, SourceLine line)
    {
        var message = new MessageDeclaration(Take(), comment, line);
        Take("{");
        while (true)
        {
            comment = Comment();
            line = Line();
            string word = Take();
            // The first word decides, so "enum" and "text" cannot be the type of a plain field
            // here. Any other word is taken as a type or as "repeated". A text form is written as
            // text "{Name}"; and a later one replaces an earlier one.
            switch (word)
            {
                case "}":
                    return message;
                case "enum":
                    message.Enums.Add(ParseEnum(message.Name, comment, line));
                    break;
                case "text":
                    message.TextForm = Unquote(Take());
                    Take(";");
                    break;
                default:
                    message.Fields.Add(ParseField(word, comment, line));
                    break;
            }
        }
    }

    private Field ParseField(string word, string comment, SourceLine line)
    {
        bool repeated = word == "repeated";
        string type = repeated ? Take() : word;
        string name = Take();
        Take("=");
        // The line of the field's first token is passed on, so a bad number is reported where the
        // field begins. For "repeated int32 Ids = 4 [default = 1];" the type is "int32", the
        // number 4 and the default the raw token "1".
        int number = Number(line);
        string? defaultValue = null;
        if (Peek() == "[")
        {
            Take("[");
            Take("default");
            Take("=");
            defaultValue = Take();
            Take("]");
        }
        Take(";");
        // The semicolon must be taken first, because TrailingComment compares the comment's line
        // with that of the token just taken. A comment on a later line stays for the next member.
        return new Field(type, name, number, repeated, defaultValue, comment + TrailingComment(), line);
    }

    private EnumDeclaration ParseEnum(string? owner, string comment, SourceLine line)
    {
        var result = new EnumDeclaration(Take(), owner, comment, line);
        Take("{");
        while (true)
        {
            comment = Comment();
            line = Line();
            string name = Take();
            if (name == "}")
                return result;
            Take("=");
            int value = Number(line);
            Take(";");
            result.Members.Add(new EnumMember(name, value, comment + TrailingComment(), line));
        }
    }

    private int Number(SourceLine line) =>
        int.TryParse(Take(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new SchemaException(line, "expected a number");

    private string Comment()
    {
        var lines = new List<string>();
        while (_next < _tokens.Count && _tokens[_next].IsComment)
            lines.Add(_tokens[_next++].Comment);
        return string.Join(" ", lines);
    }

    /// <summary>A comment on the line of the field it explains.</summary>
    private string TrailingComment() =>
        _next < _tokens.Count && _tokens[_next].IsComment && _tokens[_next].Line == _tokens[_next - 1].Line ? _tokens[_next++].Comment : "";

    /// <summary>
    /// Past the end this gives the line of the last token, so "the file ends too early" still has a
    /// place. It needs at least one token, which holds because ParseFile returns before calling it
    /// when there are none.
    /// </summary>
    private SourceLine Line() => new(_path, _tokens[System.Math.Min(_next, _tokens.Count - 1)].Line);

    private string Peek() => _next < _tokens.Count ? _tokens[_next].Text : throw new SchemaException(Line(), "the file ends too early");

    private string Take()
    {
        string text = Peek();
        _next++;
        return text;
    }

    private void Take(string expected)
    {
        // Read before Take moves on, so the error points at the unexpected token and not at the
        // one after it.
        SourceLine line = Line();
        if (Take() != expected)
            throw new SchemaException(line, $"expected '{expected}'");
    }

    /// <summary>
    /// Other escapes such as \n stay as two characters, and are read by the C# compiler once
    /// TextForm.Expression has put the text into a string literal.
    /// </summary>
    private static string Unquote(string text) => text.Trim('"').Replace("\\\"", "\"");

    /// <summary>
    /// A quoted text keeps its opening quote, so "//" inside it does not make it a comment.
    /// Trimming a comment also drops the carriage return of a Windows line end, which the token
    /// pattern lets in.
    /// </summary>
    private sealed class Token(string text, int line)
    {
        public string Text { get; } = text;
        public int Line { get; } = line;
        public bool IsComment => Text.StartsWith("//", System.StringComparison.Ordinal);
        public string Comment => Text.Substring(2).Trim();
    }
}
