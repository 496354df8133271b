namespace Ostrel.Client.Shop;

/// <summary>Asks, each time the hub opens, what the player may still buy.</summary>
public sealed class ShopWatch : HubPart
{
    protected override void OnStarted() => ShopGoodManager.Instance.RefreshAllServerData();
}
