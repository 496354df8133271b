using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The lines about the player's own ship: warnings, hits and statuses.</summary>
[Single]
public sealed class BattleInformationDisplay : LineFeed
{
    public static BattleInformationDisplay? Instance => Engine.Current.Singles.Get<BattleInformationDisplay>();

    /// <summary>Adds the text of a key with values in its places.</summary>
    public static void Show(Color color, [NameOf("text")] string key, params ReadOnlySpan<object?> values) =>
        Instance?.UpdateLabels(new BattleInforType(Localized.Text(key, values), color));

    public void UpdateLabels(BattleInforType bit) => Add(bit.str, bit.color);

    public readonly record struct BattleInforType(string str, Color color);
}
