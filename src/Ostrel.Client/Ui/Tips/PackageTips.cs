using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Shows what is in a box.</summary>
public sealed class PackageTips : PictureTip
{
    public Picture Picture = null!;

    /// <param name="spirteName">The box's picture where it differs from the item's.</param>
    /// <param name="Maintexture">In place of a picture by name.</param>
    public void ShowTips(Item itemProto, string spirteName, Texture? Maintexture)
    {
        ShowHead(itemProto, spirteName);
        InfoLabel.Text = itemProto.GetItemInfo();
        Picture.Texture = Maintexture;
        Picture.Node.Active = Maintexture is not null;
        Itemicon.Node.Active = Maintexture is null;
    }
}
