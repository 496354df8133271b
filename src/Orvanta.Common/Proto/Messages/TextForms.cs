// Text forms that need more than the schema can say.

namespace Orvanta.Common.proto;

public sealed partial class PlayerAuthResponse
{
    /// <summary>
    /// Prints the sizes of the encoded parts instead of their content, which keeps the line short;
    /// Notice counts characters, the others bytes.
    /// </summary>
    public override string ToString() =>
        $"Success={Success}, Notice={Notice?.Length ?? 0},Info={Size(PlayerInfo)},Fuel={Size(PlayerFuel)},"
        + $"Items={Size(PlayerItems)},Ships={Size(PlayerShips)},Researches={Size(PlayerResearches)},"
        + $"Accessories={Size(PlayerAccessories)},VIP={Size(PlayerVIP)},Accounts={Size(PlayerAccounts)},"
        + $"Config={Size(SystemConfig)},Achie={Size(PlayerAchievements)},Acti={Size(PlayerActivitys)},"
        + $"Sailors={Size(PlayerSailors)}, other={Size(PlayerItemEffects, CurrentNotice, PlayerDayPvp)}";

    /// <summary>
    /// Adds up the lengths of the parts, a null one counting as 0: arrays of 10 and 5 bytes and a
    /// null give "byte[15]".
    /// </summary>
    private static string Size(params ReadOnlySpan<byte[]?> parts)
    {
        int size = 0;
        foreach (byte[]? part in parts)
            size += part?.Length ?? 0;
        return $"byte[{size}]";
    }
}

public sealed partial class BattlePlayer
{
    /// <summary>
    /// A negative Id gets the short form without ship or fleet. The triple braces print a literal
    /// brace around the value.
    /// </summary>
    public override string ToString() =>
        Id < 0
            ? $"[Id={Id},Name={Name}]"
            : $"[Id={Id},Name={Name},Nation={Nation},Experience={Experience},Point={Point},Fleet={{{Fleet}}},"
                + $"PlayerShipId={BattlePlayerShip?.PlayerShip?.Id ?? 0},PiShipId={BattlePlayerShip?.PlayerShip?.PiShipId ?? 0},"
                + $"BattleRobotId={BattleRobotId},Seat={{{Seat}}}]";
}

public sealed partial class CallUpFullResponse
{
    /// <summary>
    /// Each id brings its own leading comma, so sailors 5 and 7 print as "[,5,7]".
    /// </summary>
    public override string ToString() =>
        $"Success={Success},Error={Error},Sailors=[{string.Concat(Sailors.Select(sailor => "," + sailor.PlayerSailorId))}]";
}

public sealed partial class ExperienceAbsorbRequest
{
    /// <summary>
    /// Each source prints as a pair of id and count, such as "(5, 2),(7, 1)".
    /// </summary>
    public override string ToString() =>
        $"SailorId={TargetSailorId},Absorts=[{string.Join(",", SourceSailors.Select(s => $"({s.PlayerSailorId}, {s.Count})"))}]";
}

public sealed partial class ComposeAccessoryResponse
{
    /// <summary>
    /// Returned items appear only as their number.
    /// </summary>
    public override string ToString() =>
        $"Error:[{Error}], Accessory={Accessory?.ToString() ?? "null"}, FailureBackItems={FailureBackItems.Count}";
}

public sealed partial class BeginExpeditionResponse
{
    /// <summary>
    /// The id prints as 0 unless the request succeeded and an expedition is present.
    /// </summary>
    public override string ToString() => $"Success={Success},Error={Error},ExpeditionId={(Success ? Expedition?.ExpeditionId ?? 0 : 0)}";
}

public sealed partial class CorvexBindResponse
{
    public override string ToString() => $"Success={Success},Error={Error ?? "null"},UId={CorvexUid}";
}
