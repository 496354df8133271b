using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Says before a purchase what of it the player gets only for a time, and what he has already.</summary>
public sealed class GoodTerms : Component
{
    public void Show(GoodData good, long count)
    {
        string text = string.Join('\n', good.Delivery(count).Select(TermOf).OfType<string>());
        Node.Need<Label>().Text = text;
        Node.Active = text.Length > 0;
    }

    private static string? TermOf(PlayerItem item)
    {
        if (Replacement.For(item) is { } instead)
            return Localized.Text("buy_owned", NameOf(item), GameUtil.ConvertToString(instead.Value), NameOf(instead));
        return item.Duration > 0 ? Localized.Text("buy_lent", NameOf(item), TimeSpan.FromMilliseconds(item.Duration).Days) : null;

        static string NameOf(PlayerItem item) => Localized.Text(ItemManager.GetItemProto(item.Id)?.NameKey ?? "");
    }
}
