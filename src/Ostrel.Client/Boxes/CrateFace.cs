using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>A crate's picture and name in the light of its quality, and how many the player holds.</summary>
public sealed class CrateFace : Component
{
    public Sprite Icon = null!;
    public Widget Light = null!;
    public Widget? Edge;
    public Label? Name;
    public Label Held = null!;

    /// <param name="held">Nothing is written for less than one.</param>
    public void Show(Item crate, long held)
    {
        Color quality = QualityStyle.ColorOf(crate.Qualitie);
        Icon.Name = crate.Icon;
        Light.Color = quality.WithAlpha(0.6f);
        Edge?.Color = quality;
        Name?.Key = crate.NameKey;
        Held.Text = held > 0 ? Localized.Text("LocalizeString47") + GameUtil.ConvertToString(held) : "";
    }
}
