using System.Text;

namespace Keel;

/// <summary>Puts values in place of the names <c>$name</c> and <c>{name}</c>.</summary>
internal static class Substitution
{
    /// <summary>
    /// Replaces each name after <c>$</c>, or between braces if <paramref name="mark"/> is <c>{</c>. Inside quotes only
    /// braces that hold a known name count: a text may have its own. The first unknown name is returned.
    /// </summary>
    public static string Replace(string raw, char mark, Func<string, string?> find, out string? unknown)
    {
        unknown = null;
        if (!raw.Contains(mark))
            return raw;
        var text = new StringBuilder(raw.Length);
        bool quoted = false;
        for (int i = 0; i < raw.Length; i++)
        {
            if (raw[i] == '"')
                quoted = !quoted;
            int end = raw[i] == mark ? NameEnd(raw, i + 1) : 0;
            bool isName = end > i + 1 && (mark == '$' ? !quoted : end < raw.Length && raw[end] == '}');
            if (!isName)
            {
                text.Append(raw[i]);
                if (raw[i] == '\\' && quoted && i + 1 < raw.Length)
                    text.Append(raw[++i]);
                continue;
            }
            string name = raw[(i + 1)..end];
            string? value = find(name);
            if (value is null && quoted)
            {
                text.Append(raw[i]);
                continue;
            }
            if (value is null)
                unknown ??= name;
            else
                text.Append(quoted && value.StartsWith('"') ? value[1..^1] : value);
            i = mark == '$' ? end - 1 : end;
        }
        return text.ToString();
    }

    private static int NameEnd(string raw, int start)
    {
        if (start < raw.Length && char.IsDigit(raw[start]))
            return start;
        int end = start;
        while (end < raw.Length && (char.IsLetterOrDigit(raw[end]) || raw[end] is '_' or '-'))
            end++;
        return end;
    }
}
