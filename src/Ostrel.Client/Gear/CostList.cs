using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Gear;

/// <summary>A cost in several items, each red while the player has less.</summary>
public sealed class CostList : Component
{
    public Node Prices = null!;
    public Template Price = null!;

    public void Show(IReadOnlyList<PlayerItem>? costs)
    {
        Node.Active = costs is { Count: > 0 };
        Prices.FillRows(
            Price,
            costs ?? [],
            static (label, cost) => label.Need<PriceLabel>().SetPrice(ItemManager.ItemDictionary[cost.Id].KeyName, cost.Value)
        );
    }
}
