using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Ui;

/// <summary>An item in the frame of its quality, with a count. It tells what it is while it is held down.</summary>
public sealed class Itemicon : RewardView
{
    /// <summary>How much of the frame a picture takes; ships are so flat that they need all of it.</summary>
    private const float PicturePart = 0.66f,
        ShipPart = 0.94f;

    public Sprite Frame = null!;
    public Sprite Icon = null!;
    public Label Count = null!;

    /// <param name="count">Nothing is written for less than one.</param>
    /// <param name="picture">In place of the item's own.</param>
    public void Show(long itemId, long count = 0, string picture = "")
    {
        if (ItemManager.GetItemProto(itemId) is not { } item)
            return;
        Button button = Node.Need<Button>();
        button.NormalSprite = Frame.Name = QualityStyle.FrameOf(item);
        GameUtil.SetItemIconSprite(
            Icon,
            item.IsShip ? item.KeyName
                : picture.Length > 0 ? picture
                : item.Icon,
            makePixelPerfect: false
        );
        GameUtil.SetUISpriteSize(Frame.Width * (item.IsShip ? ShipPart : PicturePart), Icon);
        Count.Text = count > 0 ? GameUtil.ConvertToString(count) : "";
        GameUtil.AddItemTips(button, item);
    }

    protected override void Fill(PlayerItem reward) => Show(reward.Id, reward.Value > 1 ? reward.Value : 0);
}
