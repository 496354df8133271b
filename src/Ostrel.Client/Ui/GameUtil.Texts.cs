using Keel;

namespace Ostrel.Client;

/// <remarks>This part finds texts.</remarks>
public static partial class GameUtil
{
    /// <summary>The text of a key in the player's language; what is no key stays as it is.</summary>
    public static string Text(string key) => Engine.Current.Texts[key];
}
