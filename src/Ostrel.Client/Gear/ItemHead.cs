using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>The head of a pane about one item: its picture, its name in the colour of its quality, and a line below.</summary>
public sealed class ItemHead : Component
{
    public Itemicon Icon = null!;
    public Label Name = null!,
        Note = null!;

    public void Show(Item item, string note)
    {
        Icon.Show(item.Id);
        (Name.Key, Name.Color, Note.Text) = (item.NameKey, QualityStyle.ColorOf(item.Qualitie), note);
    }

    public void Show(PlayerAccessory accessory)
    {
        Accessory kind = accessory.Kind;
        string note = $"{Localized.Text(kind.Qualitie?.Name ?? "")} · {kind.SubFamilie.LocalName}";
        Show(
            kind,
            accessory.Values.Count > 0 ? $"{note}\n{Localized.Text("accessory_level", $"{accessory.Level}/{accessory.MaxLevel}")}" : note
        );
        Icon.Node.Need<TipsShowInfo>().Owned = accessory;
        Node.Get<TipsShowInfo>()?.Owned = accessory;
    }
}
