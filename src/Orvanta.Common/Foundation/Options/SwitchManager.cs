/*
 * Turns one JSON option into switches for parts of the game and two numbers. The constructor
 * parses the text and fills the instance; afterwards IsSwitchOpen only looks up what was read. A
 * missing option leaves the defaults, and a failure while reading is logged instead of thrown,
 * which keeps whatever was read up to then.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;

namespace Orvanta.Common;

public enum SwitchStatus
{
    ON = 1,
    OFF = 2,
}

public enum SystemSwitchKey
{
    Rangking = 1,
    ShowVip = 2,
    BuyingNotice = 3,
    ShowServerChoose = 4,
    ShopMall = 5,
    HidePushSetting = 6,
    HideComplaintsSetting = 7,
    PowerSaving = 8,
    ChatDirtyReplace = 9,
    ShootTargetPrediction = 10,
    HideKRCustomized = 11,
    DisableCarrierRanking = 12,
    ShowTeamRanking = 13,
    HideENCustomized = 14,
}

/// <summary>Which parts of the game are open. A switch that the option does not name counts as open.</summary>
public sealed class SwitchManager
{
    private static readonly FromTables<SwitchManager> s_shared = new(() =>
        new SwitchManager(ClientConfig.GetValue("system_function_switch"))
    );

    private readonly Dictionary<SystemSwitchKey, SwitchStatus> _switches = [];

    /// <param name="option">The option "system_function_switch".</param>
    public SwitchManager(string? option)
    {
        if (option is null)
            return;
        try
        {
            Read(Json.Parse(option)!.AsObject());
        }
        catch (Exception error)
        {
            Log.Console.Error(error);
        }
    }

    [AllowNull]
    public static SwitchManager Instance
    {
        get => s_shared.Value;
        set => s_shared.Value = value;
    }

    public int ShowMinPing { get; private set; }

    public int MaxTeamRankDiff { get; private set; } = 10;

    /// <summary>
    /// A key without an entry falls back to ON, so a list holding just ["ShowVip", "off"] closes
    /// that part alone.
    /// </summary>
    public bool IsSwitchOpen(SystemSwitchKey switchKey) => _switches.GetValueOrDefault(switchKey, SwitchStatus.ON) == SwitchStatus.ON;

    private void Read(JsonObject option)
    {
        if (option["Switch"] is not JsonArray switches)
        {
            Log.Console.Error("Configuration Error");
            return;
        }
        foreach (JsonNode? entry in switches)
        {
            // The key must match the enum's spelling exactly, while the status may be in any case:
            // "off" becomes OFF.
            SystemSwitchKey key = Enum.Parse<SystemSwitchKey>((string)entry![0]!);
            // Add throws on a key listed twice, which ends the reading before the numbers below.
            _switches.Add(key, Enum.Parse<SwitchStatus>(((string)entry[1]!).ToUpperInvariant()));
        }
        // The cast drops a fraction: 49.9 becomes 49.
        if (option["ShowMinPing"] is { } ping)
            ShowMinPing = (int)(double)ping;
        if (option["MaxTeamRankDiff"] is { } difference)
            MaxTeamRankDiff = (int)(double)difference;
    }
}
