using Keel;

namespace Ostrel.Client.Shop;

/// <summary>What every card of the shop shows of its good: name, price, discount, badge, and what is left of it.</summary>
public sealed class GoodFrame : Component
{
    public Label Name = null!,
        Discount = null!,
        Left = null!;
    public Widget Edge = null!;
    public PriceLabel Price = null!;

    /// <summary>A small card goes without these.</summary>
    public Node? Selected;

    /// <inheritdoc cref="Selected"/>
    public Label? Badge;

    /// <inheritdoc cref="Selected"/>
    public CountDownLabel? TimeLeft;

    /// <param name="badge">Key of a word for the corner; empty for none.</param>
    public void Show(GoodData good, [NameOf("text")] string badge)
    {
        Node.Name = $"{good.GoodId}";
        Name.Key = good.I18nName;
        Edge.Color = QualityStyle.ColorOf(good.ItemId);
        Discount.Text = $"-{GoodData.FullPrice - good.Discount}%";
        Discount.Node.Parent!.Active = good.Discount < GoodData.FullPrice;
        Price.SetPrice(good);
        ShowLimits(good, badge);
    }

    private void ShowLimits(GoodData good, [NameOf("text")] string badge)
    {
        Left.Node.Active = good is { IsRestricted: true, SurplusBuyCount: > 1 };
        Left.Text = Localized.Text("RestrictCount", good.SurplusBuyCount);
        bool isTimed = good.EndTime > 0 && !good.IsExpire();
        if (Badge is not null)
        {
            Badge.Key = badge;
            Badge.Node.Parent!.Active = !isTimed && badge.Length > 0;
        }
        if (TimeLeft is null)
            return;
        TimeLeft.Node.Parent!.Active = isTimed;
        if (isTimed)
            TimeLeft.CountTo(good.EndTime);
    }
}
