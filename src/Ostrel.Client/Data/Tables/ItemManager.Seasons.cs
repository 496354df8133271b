using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <remarks>Finds season passes. They run by the device's clock.</remarks>
public static partial class ItemManager
{
    /// <summary>The pass that an item stands for, while it is on offer.</summary>
    public static SeasonPassProto? GetSeasonPassConfig(long seasonPassId) =>
        GetVaildSeasonPassConfigs().FirstOrDefault(pass => pass.SeasonPassItemID == seasonPassId);

    public static IEnumerable<SeasonPassProto> GetVaildSeasonPassConfigs()
    {
        DateTime now = Util.Clock.Time.GetLocalNow().DateTime;
        return Catalogue.SeasonPasses.Where(pass => pass.IsRunning(now));
    }

    /// <summary>The shop groups of all passes, running or not.</summary>
    public static IEnumerable<string> GetSeasonPassShopList() => Catalogue.SeasonPasses.Select(pass => pass.ShopCategoryGroup);

    /// <summary>The item that counts a pass's points.</summary>
    public static Item? GetSeasonPassPoint(int seasonPassnumber) =>
        Catalogue.ItemsByKey.GetValueOrDefault($"season_pass_point_{seasonPassnumber}") is { SubFaimilyId: SeasonPointSubFamily } item
            ? item
            : null;
}
