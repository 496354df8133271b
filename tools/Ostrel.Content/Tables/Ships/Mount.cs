namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// A turret or torpedo mount: where it stands and its barrels. A, B, C stand forward from the bow, Q and R amidships,
/// W, X, Y aft towards the stern, P and S on the port and starboard side, C of torpedoes on the centre line,
/// F and R of submarines are fixed tubes in the bow and stern.
/// </summary>
public readonly record struct Mount(char Place, int Barrels)
{
    /// <summary>Reads mounts such as "A3 B3 Y3"; null when one cannot be read.</summary>
    public static Mount[]? ParseAll(string text)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Any(w => w.Length != 2 || !char.IsAsciiLetterUpper(w[0]) || !char.IsAsciiDigit(w[1])))
            return null;
        return [.. words.Select(w => new Mount(w[0], w[1] - '0'))];
    }
}
