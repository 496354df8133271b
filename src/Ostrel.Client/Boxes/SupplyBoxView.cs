using Keel;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>The page of crates on sale.</summary>
public sealed class SupplyBoxView : Component
{
    private List<GoodData> _goods = [];

    public Node Grid = null!;

    /// <summary>A <see cref="SupplyItemView"/>.</summary>
    public Template SupplyItem = null!;

    /// <summary>The cards stay while the goods are the same, so that a change of the purse does not interrupt a click.</summary>
    public void CreateSupplyBoxs(List<GoodData> goodList)
    {
        if (!goodList.SequenceEqual(_goods))
            Grid.FillRows(SupplyItem, _goods = goodList, static (card, good) => card.Name = $"{good.GoodId}");
        foreach ((Node card, GoodData good) in Grid.Children.Zip(_goods))
            card.Need<SupplyItemView>().InitUIStatus(good, isJustToShow: false);
    }
}
