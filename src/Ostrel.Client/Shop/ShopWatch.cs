using Ostrel.Client.Boxes;

namespace Ostrel.Client.Shop;

/// <summary>Asks, each time the hub opens, what the player may still buy, and what his last crates held if he has not seen it.</summary>
public sealed class ShopWatch : HubPart
{
    protected override void OnStarted()
    {
        ShopGoodManager.Instance.RefreshAllServerData();
        UnseenCrates.Instance.Recall();
    }
}
