using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>A cost in several items, each red while the player has less.</summary>
public sealed class CostList : Component
{
    public Node Prices = null!;
    public Template Price = null!;

    private IReadOnlyList<PlayerItem> _costs = [];

    public void Show(IReadOnlyList<PlayerItem>? costs)
    {
        _costs = costs ?? [];
        Node.Active = _costs.Count > 0;
        Prices.FillRows(
            Price,
            _costs,
            static (label, cost) => label.Need<PriceLabel>().SetPrice(ItemManager.ItemDictionary[cost.Id].KeyName, cost.Value)
        );
    }

    /// <summary>Whether the player can pay it all. If not, a message says what is short and shows the way to more.</summary>
    public bool CheckPurse() => _costs.All(GameUtil.CheckCurrencyEnough);
}
