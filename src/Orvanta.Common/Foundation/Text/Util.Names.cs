using System.Globalization;
using System.Text.RegularExpressions;

namespace Orvanta.Common;

/// <summary>Rules for the texts that players type. Lengths count UTF-16 code units; a wide character weighs two.</summary>
public static partial class Util
{
    /// <summary>The number of wide characters: ideographs, kana, Hangul and most other scripts of their kind.</summary>
    public static int GetUnicodeCharCount(string str) => str.Count(c => c is >= '\u0800' and <= '\u9FA5' or >= '\uAC00' and <= '\uD7FF');

    /// <summary>Whether a name holds only letters, digits, underscores and middle dots.</summary>
    public static bool IsVaildString(string str) => str.Length > 0 && str.All(IsNameCharacter);

    /// <summary>Whether a name is too long.</summary>
    public static bool IsInvaildNameLen(string str) => IsInvaildContentLen(str, Constants.MaxNameByteLen, Constants.MaxNameChineseCharLen);

    /// <summary>Whether a text is too long: by its weight, or by its wide characters alone.</summary>
    public static bool IsInvaildContentLen(string str, long byteLen, long charLen)
    {
        int wide = GetUnicodeCharCount(str);
        return wide + str.Length > byteLen || wide > charLen;
    }

    /// <summary>The name with its white space tidied, or null when nothing is left or a control code is in it.</summary>
    public static string? ValidNameFormat(string name)
    {
        string tidy = WhiteSpace().Replace(name.Trim(' '), " ");
        return tidy.Length == 0 || tidy.Any(c => c is < ' ' or '\u007F' or '\u00FF') ? null : tidy;
    }

    public static string Capitalize(string str) => char.ToUpperInvariant(str[0]) + str[1..];

    /// <summary>"ship-type_name" becomes "ShipTypeName".</summary>
    public static string FullCapitalize(string str) => string.Concat(str.Split('-', '_').Select(Capitalize));

    /// <summary>"ship-type" becomes "shipType".</summary>
    public static string Camelize(string str)
    {
        string[] parts = str.Split('-', '_');
        return parts[0] + string.Concat(parts.Skip(1).Select(Capitalize));
    }

    private static bool IsNameCharacter(char c) =>
        c is '\u00B7' or >= '\u4E00' and <= '\u9FA5' or >= '\u3040' and <= '\u31FF' or >= '\uAC00' and <= '\uD7FF'
        || char.IsLetter(c)
        || char.GetUnicodeCategory(c)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.DecimalDigitNumber
                or UnicodeCategory.ConnectorPunctuation;

    [GeneratedRegex(@"\s+")]
    private static partial Regex WhiteSpace();
}
