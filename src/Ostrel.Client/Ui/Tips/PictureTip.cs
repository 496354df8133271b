using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>A tip that begins with a picture, a name and a kind.</summary>
public abstract class PictureTip : Tip
{
    private const float IconSize = 88;

    public Sprite Itemicon = null!;
    public Sprite Frame = null!;
    public Label ItemNameLabel = null!;
    public Label KindLabel = null!;
    public Label InfoLabel = null!;

    /// <param name="picture">In place of the item's own.</param>
    protected void ShowHead(Item item, string picture = "")
    {
        Frame.Name = QualityStyle.FrameOf(item);
        GameUtil.SetItemIconSprite(Itemicon, picture.Length > 0 ? picture : item.Icon, makePixelPerfect: false);
        GameUtil.SetUISpriteSize(IconSize, Itemicon);
        ItemNameLabel.Text = Localized.Text(item.NameKey);
        ItemNameLabel.Color = QualityStyle.ColorOf(item.Qualitie);
        KindLabel.Text = item.SubFamilie.LocalName;
        // A standard supply has the name of its kind.
        KindLabel.Node.Active = KindLabel.Text != ItemNameLabel.Text;
    }
}
