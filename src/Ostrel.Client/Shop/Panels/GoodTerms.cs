using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Shop;

/// <summary>Says before a purchase what of it the player gets only for a time, and what he has already.</summary>
public sealed class GoodTerms : Component
{
    public void Show(GoodData good, long count)
    {
        string text = string.Join('\n', good.Delivery(count).Select(TermOf).Append(LoanTermOf(good)).OfType<string>());
        Node.Need<Label>().Text = text;
        Node.Active = text.Length > 0;
    }

    /// <summary>Who has a ship on loan pays less for her in refit than in the shop.</summary>
    private static string? LoanTermOf(GoodData good) =>
        good.ShipItem is { } ship
        && ship.ShipProtoId == good.ItemId
        && new ShipProgress(ship) is { HoursOnLoan: > 0 } lent
        && lent.Price < good.GetPrice()
            ? Localized.Text("buy_loan_cheaper", ship.Name, GameUtil.ConvertToString(lent.Price))
            : null;

    private static string? TermOf(PlayerItem item)
    {
        if (Replacement.For(item) is { } instead)
            return Localized.Text("buy_owned", NameOf(item), GameUtil.ConvertToString(instead.Value), NameOf(instead));
        long days = item.Duration > 0 ? TimeSpan.FromMilliseconds(item.Duration).Days : LeaseOf(item.Id);
        return days > 0 ? Localized.Text("buy_lent", NameOf(item), days) : null;

        static string NameOf(PlayerItem item) => Localized.Text(ItemManager.GetItemProto(item.Id)?.NameKey ?? "");
    }

    /// <summary>The days for which the shop of a season pass lends an item; 0 for what stays.</summary>
    private static long LeaseOf(long item) =>
        ItemManager.GetItemProto(item) is { SeasonPassExclusive: true, IsAccessories: true } lent
            ? (long)((double?)lent.Attributes["valid_days"] ?? 0)
            : 0;
}
