using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A skin in a frame of its quality's colour. Held down, it shows a tip about the skin.</summary>
public sealed class PatternIcon : Component
{
    private static readonly Color s_plain = new(191 / 255f, 191 / 255f, 191 / 255f);

    public Sprite DecorationIcon = null!,
        Quality = null!;

    /// <param name="pattern">None is the ship's plain paint.</param>
    public void Show(Pattern? pattern)
    {
        Item? item = pattern is null ? null : ItemManager.GetItemProto(pattern.Id);
        DecorationIcon.Name = pattern?.KeyName ?? "Pattern_0";
        if (DecorationIcon.Picture is null && item is not null)
            DecorationIcon.Name = item.Icon;
        Quality.Color = item is null ? s_plain : QualityStyle.ColorOf(item.Qualitie);
        Node.GetOrAdd<TipsShowInfo>().item = item;
    }
}
