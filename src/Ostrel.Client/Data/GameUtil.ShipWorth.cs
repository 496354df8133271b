using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>What ships earn and are worth.</remarks>
public static partial class GameUtil
{
    private const long ExperiencePerPrice = 75;

    /// <summary>The battle experience that a player gets in place of a ship that he has already.</summary>
    /// <param name="duration">For how many milliseconds she was offered; 0 for ever.</param>
    public static PlayerItem ShipExchangeToExp(long shipId, long duration) =>
        Util.ShipExchangeToBtlExp(
            AsItem(GameDataManager.ShareManager.AllShipProtosDic[shipId].BuyPrice),
            GameDataManager.ShareManager.GetGameOption("ship_exchange_btlexp_rate", ExperiencePerPrice),
            duration
        );

    /// <summary>As <see cref="ShipExchangeToExp"/>, for a component.</summary>
    public static PlayerItem ShipComponentToExp(long itemId, long duration) =>
        Util.ShipComponentToBtlExp(
            AsItem(ItemManager.GetResearchCost(itemId)),
            GameDataManager.ShareManager.GetGameOption("ship_component_btlexp_rate", ExperiencePerPrice),
            duration
        );

    /// <summary>What an ordinary ship earns or pays of something, as a factor.</summary>
    /// <param name="grade">Counted from 0.</param>
    public static float GetShipBasicGainRate(string gain, int grade) =>
        (float)Json.Parse(ClientConfig.GetValue("ship_basic_gain_rate")!)!["basic_gain_rate"]![gain]![grade]!;

    private static PlayerItem AsItem(Price? price) => new() { Id = price?.ItemId ?? 0, Value = price?.PriceValue ?? 0 };
}
