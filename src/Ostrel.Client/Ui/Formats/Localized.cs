using System.Globalization;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Looks up texts in the player's language.</summary>
public static class Localized
{
    /// <summary>The text of a key in the player's language; what is no key stays as it is.</summary>
    public static string Text([NameOf("text")] string key) => Engine.Current.Texts[key];

    /// <summary>The text of a key with values in its places {0}, {1} and so on. A malformed text is returned as it is.</summary>
    public static string Text([NameOf("text")] string key, params ReadOnlySpan<object?> values)
    {
        string pattern = Engine.Current.Texts[key];
        try
        {
            return KoreanParticles.Choose(string.Format(CultureInfo.InvariantCulture, pattern, values));
        }
        catch (FormatException)
        {
            Log.Default.Warn($"Malformed placeholders in the text {key}");
            return pattern;
        }
    }
}
