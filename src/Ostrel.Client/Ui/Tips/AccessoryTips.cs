using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Shows what an accessory changes, and which ships it fits.</summary>
public sealed class AccessoryTips : PictureTip
{
    public Label LimitNation = null!;
    public Label LimitType = null!;
    public Label AccessoryLevelLable = null!;

    /// <summary>How long a rented one stays.</summary>
    public Label TopRightTag = null!;

    /// <param name="values">What it rolled; without any, what all of its kind have.</param>
    /// <param name="playerAccessory">The player's own.</param>
    public void SetAccessory(Accessory accessory, IReadOnlyList<PropertyValue>? values, long level, PlayerAccessory? playerAccessory = null)
    {
        ShowHead(accessory);
        InfoLabel.Text = accessory.Describe(values ?? []);
        AccessoryLevelLable.Text = Localized.Text("accessory_level", level);
        AccessoryLevelLable.Node.Active = level > 0;

        (LimitNation.Text, LimitType.Text) = (accessory.NationLimit, accessory.TypeLimit);

        TopRightTag.Node.Active = accessory.SeasonPassExclusive;
        TopRightTag.Text = playerAccessory is null
            ? Localized.Text("RentTag")
            : GameUtil.CountDownTimeFormatStringForSeasonItem(true, playerAccessory.LeaseExpirationTime, isStopTime: true, hardMode: false);
    }
}
