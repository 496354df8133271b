using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>How an item's quality is shown.</summary>
public static class QualityStyle
{
    /// <summary>The frame around an item's picture, by its quality.</summary>
    public static string FrameOf(Item item) => $"Grade{Math.Clamp(item.QualityId, 1, 6)}Frame";

    /// <summary>The colour of an item's quality; white for an unknown item.</summary>
    public static Color ColorOf(long itemId) => ColorOf(ItemManager.GetItemProto(itemId)?.Qualitie);

    /// <summary>The colour of a quality's names; white without one.</summary>
    public static Color ColorOf(Qualitie? quality) =>
        quality?.QualitieColor is { } color ? new Color(color.X, color.Y, color.Z) : Color.White;
}
