using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>One of the player's accessories, with its level and what is left of its lease.</summary>
public sealed class BagItemIcon : Component
{
    public Itemicon Itemicon = null!;
    public Node BlackMask = null!;

    public void SetItem(PlayerAccessory accessory)
    {
        Itemicon.Show(accessory.PiAccessoryId);
        Itemicon.Count.Text = accessory.Values.Count > 0 ? $"+{accessory.Level}" : "";
        Node.Need<TipsShowInfo>().Owned = accessory;
        BlackMask.Active = accessory.IsExpired;
        if (accessory.SeasonPassExclusive)
            Itemicon.SetMark(
                GameUtil.CountDownTimeFormatStringForSeasonItem(true, accessory.LeaseExpirationTime, isStopTime: true, hardMode: false)
            );
    }
}
