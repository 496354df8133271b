using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Explains an item, or shows a ship.</summary>
public sealed class ItemTips : PictureTip
{
    /// <summary>Shows in place of the frame and the text.</summary>
    public Node ShipInfo = null!;
    public Sprite ShipSprite = null!;
    public Sprite ShipGrade = null!;

    public void SetItem(Item item)
    {
        ShipProto? ship = item.IsShip ? GameDataManager.ShareManager.GetShipProto(item.Id) : null;
        ShowHead(item, ship?.ShipType ?? "");
        ShipInfo.Active = ship is not null;
        InfoLabel.Node.Active = ship is null;
        InfoLabel.Text = item.GetItemInfo();
        if (ship is null)
            return;
        GameUtil.SetShipIcon(ShipSprite, ship.KeyName);
        ShipGrade.Name = ship.GradeSpriteName;
    }
}
