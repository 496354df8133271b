using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Players;

/// <summary>A privilege at one VIP level.</summary>
/// <param name="Description">Key of a text with a place for the value.</param>
/// <param name="AddData">What the level adds to the base value; 0 for a privilege whose levels replace one another.</param>
/// <param name="FinallyData">What counts at this level.</param>
public sealed record PrivilegePrototype(PrivilegeId PrivilegeId, string Description, long AddData, long FinallyData);

/// <summary>What each VIP level grants.</summary>
public sealed class VipPrivileges(ILookup<long, PrivilegePrototype> levels)
{
    public static VipPrivileges Read(TableSource rows) =>
        new(rows("SelectVipPrivilege").SelectMany(ReadLevels).ToLookup(entry => entry.Level, entry => entry.Privilege));

    public IEnumerable<PrivilegePrototype> At(long level) => levels[level];

    /// <summary>0 if the level lacks the privilege.</summary>
    public long ValueAt(long level, PrivilegeId privilege) =>
        levels[level].FirstOrDefault(entry => entry.PrivilegeId == privilege)?.FinallyData ?? 0;

    private static IEnumerable<(long Level, PrivilegePrototype Privilege)> ReadLevels(IRow row)
    {
        double[] values = [.. row.Elements("vip_level_data").Select(RuleJson.Number)];
        bool adds = Enum.Parse<PrivilegeValueType>(row.Text("data_type")) == PrivilegeValueType.Add;
        foreach ((int level, double value) in values.Index())
            if ((long)value != Privilege.InvaildPrivilegeValue)
                yield return (
                    level,
                    new PrivilegePrototype(
                        (PrivilegeId)row.GetInt("privilege_id"),
                        row.Text("i18n_description"),
                        adds ? (long)value : 0,
                        (long)(adds ? values[0] + value : value)
                    )
                );
    }
}
