/*
 * Offers the ways to new sailors for the ship that SailorManager holds as current, and passes the
 * player on to the panel, shop or package that handles his choice. Prices and free stations are
 * read once in OnStarted. The handlers close this list before they open what comes next.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <summary>Lists the ways to get sailors.</summary>
public sealed class SailorRecruitAccess : Component
{
    public PriceLabel OnePrice = null!,
        AllPrice = null!;
    public Node Inherit = null!;

    private static SailorManager Crew => SailorManager.Instance;

    public static void Show() => UiRoot.Open<SailorRecruitAccess>("SailorRecruitAccess");

    protected override void OnStarted()
    {
        int free = SailorManager.FreeStations(Crew.Ship);
        OnePrice.Show(SailorManager.RecruitPrice(1));
        AllPrice.Show(SailorManager.RecruitPrice(free));
        AllPrice.Node.Active = free > 0;
        AllPrice.Node.Parent!.Need<Widget>().Alpha = free > 0 ? 1 : 0.5f;
        // An earlier ship without sailors is no use here, so the predecessor must have at least
        // one slot filled.
        Inherit.Active = free > 0 && Crew.PredecessorOf(Crew.ShipType) is { SailorSlots.Count: > 0 };
    }

    private void OnBtnRecruit()
    {
        Node.Destroy();
        // With no sailor selected the check for room ashore is skipped. The list is closed
        // already, even if there turns out to be no room.
        if (Crew.curPlayerSailor is null || Crew.CheckRoomAshore())
            SailorRecruitPanel.ShowForOne();
    }

    private void OnBtnRecruitAll()
    {
        // The option is only faded when no station is free, so a press is answered with a message
        // and the list stays open.
        if (SailorManager.FreeStations(Crew.Ship) == 0)
        {
            GameUtil.Infor("SailorFullTips");
            return;
        }
        Node.Destroy();
        SailorRecruitPanel.ShowForAll(Crew.Ship);
    }

    private void OnBtnInherit()
    {
        Node.Destroy();
        SailorInheritancePanel.Show(Crew.Ship);
    }

    private void OnBtnMercenary()
    {
        Node.Destroy();
        ShopGoodManager.SwitchToShopPrefab("buy_sailor");
    }

    private void OnBtnElite()
    {
        Node.Destroy();
        MainScene.Instance?.OnClickPackageButton();
    }
}
