using System.Globalization;
using System.Text.Json.Nodes;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Shop;

/// <summary>The rules for opening crates that both ends apply.</summary>
public static class PackageRules
{
    public const int MostAtOnce = 999;

    /// <summary>Packs give all they hold when they are bought. Crates, of which chance or the player picks, are taken home and opened there.</summary>
    public static bool IsPack(Item item) => item.IsPackage && item.Attributes["draw"] is null;

    /// <summary>Chance or the player picks from it, so he wants to see all that is in it before he buys.</summary>
    public static bool IsCrate(Item item) => item.SubFaimilyId is 40 or 41 or 60 or 61 && !IsPack(item);

    /// <summary>Crates of sailors, for which the player picks a nation.</summary>
    public static bool IsNationBox(long itemId) => itemId is 720001 or 720002 or 720007 or 720010;

    /// <summary>Whether an entry can come out of a crate that is opened for a nation. 0 stands for any nation on both sides.</summary>
    public static bool Suits(long entryNation, long chosenNation) => entryNation == 0 || chosenNation == 0 || entryNation == chosenNation;

    /// <summary>How many openings it takes until one gives the best of the crate for certain; null where chance alone decides.</summary>
    /// <param name="opened">How often the player has opened the crate before.</param>
    public static long? OpeningsToBest(Item crate, long opened) =>
        crate.SubFamilie.KeyName == "package"
        && !IsNationBox(crate.Id)
        && Json.TryParse(crate.effect) is JsonObject effect
        && (long?)(double?)effect["reset-count"] is { } every
            ? every - (opened % every)
            : null;

    public static int OpenedToday(OpenPackageInfo? record, DateTime now) =>
        DateTime.TryParse(record?.open_package_last_time, CultureInfo.InvariantCulture, out DateTime last) && last.Date == now.Date
            ? record.count_every_day
            : 0;

    /// <summary>How often an entry of the pool has been drawn since the crate was last full.</summary>
    public static long Drawn(OpenPackageInfo record, long order) => record.Items.Find(entry => entry.Order == order)?.ItemOpenCount ?? 0;
}
