using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Items;

/// <summary>A card that raises a reward of battles for some days, once it was used.</summary>
/// <param name="Percent">By how much.</param>
public sealed record BonusCard(Item Item, PrivilegeId Reward, long Percent, long Days)
{
    /// <summary>The sub-family of their items.</summary>
    public const string Family = "privilege_card";

    /// <summary>Null for any other item.</summary>
    public static BonusCard? Of(Item? item) =>
        item?.SubFamilie.KeyName == Family
            ? new BonusCard(
                item,
                (PrivilegeId)(int)item.Attributes["privilege"]!,
                (long)item.Attributes["percent"]!,
                (long)item.Attributes["days"]!
            )
            : null;

    public static IEnumerable<BonusCard> All(ItemCatalogue catalogue) => catalogue.Items.Values.Select(Of).OfType<BonusCard>();
}
