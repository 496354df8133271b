using Keel;

namespace Ostrel.Client.Shop;

/// <summary>What every card of the shop tells of its good: name, price, discount, badge, and what is left of it.</summary>
public sealed class GoodFrame : Component
{
    public Node Selected = null!;
    public Label Badge = null!,
        Discount = null!,
        Name = null!;
    public Label Left = null!;
    public CountDownLabel TimeLeft = null!;
    public Widget Edge = null!;
    public PriceLabel Price = null!;

    /// <param name="badge">Key of a word for the corner; empty for none.</param>
    public void Show(GoodData good, [NameOf("text")] string badge)
    {
        Node.Name = $"{good.GoodId}";
        Name.Key = good.I18nName;
        Edge.Color = QualityStyle.ColorOf(ItemManager.GetItemProto(good.ItemId)?.Qualitie);
        Badge.Key = badge;
        Discount.Text = $"-{GoodData.FullPrice - good.Discount}%";
        Discount.Node.Parent!.Active = good.Discount < GoodData.FullPrice;
        Price.SetPrice(good);
        ShowLimits(good, badge);
    }

    private void ShowLimits(GoodData good, string badge)
    {
        bool isTimed = good.EndTime > 0 && !good.IsExpire();
        TimeLeft.Node.Parent!.Active = isTimed;
        Badge.Node.Parent!.Active = !isTimed && badge.Length > 0;
        if (isTimed)
            TimeLeft.CountTo(good.EndTime);
        Left.Node.Active = good is { IsRestricted: true, SurplusBuyCount: > 1 };
        Left.Text = Localized.Text("RestrictCount", good.SurplusBuyCount);
    }
}
