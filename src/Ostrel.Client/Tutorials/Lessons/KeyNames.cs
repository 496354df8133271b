using System.Text.RegularExpressions;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>Puts the keys of a battle into texts that name an action: "{Ahead}" becomes "W".</summary>
public static partial class KeyNames
{
    public static string Of(KeyAction action) =>
        Engine.Current.Input.LabelOf(action) is { Length: > 0 } label ? label
        : BattleKeys.Of(action).Keys is [var key, ..] ? Engine.Current.Texts[$"key_{key}"]
        : "";

    /// <summary>The text with its keys in the accent colour.</summary>
    public static string Fill(string text)
    {
        string accent = Engine.Current.Assets.Style.Find("accent")!.TrimStart('#');
        return KoreanParticles.Choose(Places().Replace(text, place => $"[{accent}]{Of(ActionOf(place))}[-]"));
    }

    /// <summary>The actions that a text names, in its order.</summary>
    public static IEnumerable<KeyAction> In(string text) => Places().Matches(text).Select(ActionOf).Distinct();

    private static KeyAction ActionOf(Match place) => Enum.Parse<KeyAction>(place.Groups[1].Value);

    [GeneratedRegex(@"\{([A-Z]\w+)\}")]
    private static partial Regex Places();
}
