namespace Keel;

/// <summary>Where a line of text may end: after spaces and hyphens, and between Chinese characters.</summary>
internal static class TextBreaks
{
    private const string NeverFirst = "、。，．：；！？）」』】〕》〉”’…—％,.:;!?)]}%";
    private const string NeverLast = "（「『【〔《〈“‘([{";

    public static bool IsWide(char c) => c >= 0x1100 && (c <= 0x11FF || c >= 0x2E80);

    public static bool CanBreakBetween(char before, char after)
    {
        if (after == ' ')
            return false;
        if (before is ' ' or '-' or '\u200B')
            return true;
        if (NeverFirst.Contains(after) || NeverLast.Contains(before))
            return false;
        return IsIdeograph(before) || IsIdeograph(after);
    }

    /// <summary>Korean is wide too, but its words stay whole.</summary>
    private static bool IsIdeograph(char c) => c >= 0x2E80 && c is not (>= '\uAC00' and <= '\uD7AF') and not (>= '\uD800' and <= '\uDFFF');
}
