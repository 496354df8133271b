using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Ships;

public enum ShipStage
{
    /// <summary>A component of an earlier ship has to be researched first.</summary>
    Locked,
    Researchable,
    Buyable,
    Owned,
}

/// <summary>How far the player is on the way to a ship type, and what the next step costs.</summary>
public readonly record struct ShipProgress(ShipProto Type)
{
    public static ShipPrices Prices => new(ActivityManager.Instance.Offers);

    /// <summary>The player's ship while she is his, for good or on loan.</summary>
    public PlayerShip? Ship => Player.GetShipByProto(Type.ShipProtoId);

    /// <summary>Also that of a ship that is only researched, sold or expired.</summary>
    public PlayerShip? Record => Player.GetResearchedPlayerShip(Type.ShipProtoId);

    public ShipStage Stage =>
        Ship is not null ? ShipStage.Owned
        : Record is not null || Type.CanBuyByDiamond ? ShipStage.Buyable
        : Missing is null ? ShipStage.Researchable
        : ShipStage.Locked;

    /// <summary>The first condition of her research that is not met.</summary>
    public ShipUnlockInfo? Missing =>
        Type.UnlockInfos.Find(info =>
            !UserData.HasComponent(Player.GetResearchedPlayerShip(info.UnlockByShipProtoId), info.UnlockByItemId)
        );

    /// <summary>The earlier ship whose experience pays for the research.</summary>
    public PlayerShip? Teacher => Type.PrePlayerShips().FirstOrDefault();

    public long ExperienceAtHand => Player.BattleExperience + (Teacher?.Experience ?? 0);

    /// <summary>0 unless she is on loan.</summary>
    public float HoursOnLoan =>
        Ship is { ExpiredAt: not 0 } lent ? (lent.ExpiredAt - OnlineManager.ServerNowTimestamp) / (float)Constants.HourMilliSeconds : 0;

    /// <summary>With all discounts, in her own currency.</summary>
    public long Price => Prices.Purchase(Type, SystemConfigManager.Instance.GetShipDiscountRatio(HoursOnLoan).Ratio);

    /// <summary>Whether the player can pay for the next step now.</summary>
    public bool IsAffordable =>
        Stage switch
        {
            ShipStage.Researchable => ExperienceAtHand >= Type.ResearchExperience,
            ShipStage.Buyable => Type.BuyPrice is { } price && Player.GetItem(price.ItemId) >= Price,
            _ => false,
        };

    /// <summary>A sentence about what to do next.</summary>
    public string Advice =>
        Stage switch
        {
            ShipStage.Locked => Localized.Text(
                "tree_advice_locked",
                Localized.Text(ItemManager.GetItemProto(Missing!.UnlockByItemId)!.NameKey),
                Missing.UnlockByShip.Name
            ),
            ShipStage.Researchable when IsAffordable => Localized.Text("tree_advice_research"),
            ShipStage.Researchable => Localized.Text(
                "tree_advice_experience",
                GameUtil.ConvertToString(Type.ResearchExperience - ExperienceAtHand)
            ),
            ShipStage.Buyable => Localized.Text(Type.CanBuyByDiamond ? "tree_advice_premium" : "tree_advice_buy"),
            _ => Localized.Text(GameUtil.IsEliteShip(Ship) ? "tree_advice_elite" : "tree_advice_owned"),
        };

    private static UserData Player => UserData.Instance;
}
