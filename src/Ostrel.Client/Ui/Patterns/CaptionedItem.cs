using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Ui;

/// <summary>An item with a few words below it. As a reward it has its name there, and glows in the colour of its quality.</summary>
public sealed class CaptionedItem : RewardView
{
    public Itemicon Item = null!;
    public Label Caption = null!;
    public Widget Light = null!;

    /// <param name="caption">A text, or the key of one.</param>
    public void Show(long itemId, long count, [NameOf("text")] string caption)
    {
        Item.Show(itemId, count);
        Caption.Key = caption;
    }

    /// <inheritdoc cref="Show(long, long, string)"/>
    public void Show(PlayerItem offer, [NameOf("text")] string caption)
    {
        Item.Show(offer);
        Caption.Key = caption;
    }

    protected override void Fill(PlayerItem reward)
    {
        if (ItemManager.GetItemProto(reward.Id) is not { } item)
            return;
        Item.Show(reward);
        if (item.IsComponent)
            Caption.Text = $"{item.ShipNames}\n{Localized.Text(item.NameKey)}";
        else
            Caption.Key = item.NameKey;
        Caption.Color = QualityStyle.ColorOf(item.Qualitie);
        Light.Color = Caption.Color.WithAlpha(0.55f);
        Light.Node.Active = true;
    }
}
