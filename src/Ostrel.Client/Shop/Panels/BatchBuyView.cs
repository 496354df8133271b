using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Shows a good with all that is in it, and buys it several times at once.</summary>
public sealed class BatchBuyView : CountedPurchase
{
    public Label TimeLimit = null!;
    public Label Limit = null!;
    public Button Confirm = null!;

    /// <summary>Shows the good that this one unlocks.</summary>
    public Node UnlockNextGood = null!;

    /// <summary>An <see cref="Itemicon"/> with a caption.</summary>
    public Template Cell = null!;
    public Node Contents = null!;

    /// <summary>What buying it many times brings besides.</summary>
    public Node Rewards = null!;

    /// <summary>All that goes where a good is only looked at.</summary>
    public List<Node> DisableBuyHideList = [];

    /// <summary>What is sold for real money is bought one at a time, in the store.</summary>
    public void SetDisplayBuyGoods(GoodData goodData, bool onlyDisplay = false)
    {
        if (goodData is MallGoodData)
        {
            Node.Destroy();
            ShopGoodManager.Instance.FirstRequestBuyGood(goodData.GoodId);
            return;
        }
        SetBacthBuyDisplay(goodData, onlyDisplay);
        UnlockNextGood.Active = ShopGoodManager.Instance.GetUnlockedBy(goodData) is not null;
    }

    public void SetBacthBuyDisplay(GoodData goodData, bool onlyDisplay)
    {
        Offer(goodData);
        ShowContents();
        foreach (Node part in DisableBuyHideList)
            part.Active = !onlyDisplay;

        TimeLimit.Node.Active = goodData.EndTime > 0 && !goodData.IsExpire();
        if (TimeLimit.Node.Active)
            TimeLimit.Node.Need<CountDownLabel>().CountTo(goodData.EndTime);
    }

    protected override int MostOf(GoodData good) => good.MostToBuy(MostAtOnce);

    protected override void ShowTotal()
    {
        base.ShowTotal();
        Confirm.CanPress = Count.Most > 0;
        Limit.Text = Good.SurplusBuyCount > 0 ? Localized.Text("限购 {0}/{1}", Count.Value, Good.SurplusBuyCount) : "";
    }

    private void ShowContents()
    {
        foreach (ItemDetail entry in Good.ItemList)
            Add(Contents, entry.ToItem(), Data.ItemManager.GetItemProto(entry.Id)?.NameKey ?? "");
        foreach (BuyGoodReward reward in Good.IsRestricted ? Good.AccumulateRewards : [])
        {
            if (reward.Reward is not { } item)
                continue;
            Widget cell = Add(Rewards, item, Localized.Text("buy_in_all", reward.BuyCount));
            cell.Alpha = Good.BuyCount >= reward.BuyCount ? 0.4f : 1;
        }
    }

    /// <summary>A list shows, with its title, from its first entry on.</summary>
    private Widget Add(Node list, PlayerItem item, string caption)
    {
        list.Parent!.Active = true;
        Node cell = Cell.Spawn(list);
        cell.Need<CaptionedItem>().Show(item, caption);
        return cell.Need<Widget>();
    }

    private void ShowGoodInfo()
    {
        if (ShopGoodManager.Instance.GetUnlockedBy(Good) is { } next)
            GameUtil.CreatePrerequisiteItemBrowser()?.SetBacthBuyDisplay(next, onlyDisplay: true);
    }

    private void OnClickConfirmBuy() => Buy();
}
