/*
 * Turns a player's state into sorted lines, one for each record, so that what the server has and
 * what the client has can be compared as text. Both overloads of Of hand the same kinds of record
 * to Lines, which flattens lists and has Describe write out each record; Describe and Fields call
 * each other for messages within messages. Differences then tells what either side has more often
 * than the other. A record that is added to one overload needs its counterpart in the other, or
 * comparing the two tells of it as a difference.
 */
using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Mishaps;

/// <summary>A player's whole state as lines of text, which can be compared. Times are left out.</summary>
internal static partial class StateText
{
    /// <summary>
    /// Holds for each direction by itself, so one comparison gives at most 12 lines.
    /// </summary>
    private const int MostTold = 6;

    /// <summary>What only others read of the player's own record: which scene he is in and with which ship, and his VIP level.</summary>
    private static readonly string[] s_forOthers =
    [
        nameof(PlayerInfo.SceneId),
        nameof(PlayerInfo.PlayerShipId),
        nameof(PlayerInfo.PiShipId),
        nameof(PlayerInfo.VipExperience),
        nameof(PlayerInfo.FleetId),
        nameof(PlayerInfo.FleetName),
        nameof(PlayerInfo.FleetRoleId),
    ];

    /// <summary>What only the server counts with: it begins anew each day, without a word to the client.</summary>
    private static readonly string[] s_forServer =
    [
        nameof(PlayerDayPvpInfo.DayPvpCnt),
        nameof(PlayerDayPvpInfo.DayPvpSummarizeCnt),
        nameof(PlayerDayPvpInfo.DayPvpWinCnt),
    ];

    /// <summary>
    /// Each part of the reply is a serialized message of its own. Items with the value 0 are
    /// dropped here and in the other overload, so a used-up item equals one that was never there.
    /// </summary>
    public static string[] Of(PlayerAuthResponse state) =>
        Lines(
            Protobuf.Deserialize<PlayerInfo>(state.PlayerInfo),
            Protobuf.Deserialize<PlayerFuel>(state.PlayerFuel),
            Protobuf.Deserialize<PlayerItems>(state.PlayerItems).Items.Where(static item => item.Value != 0),
            Protobuf.Deserialize<PlayerShips>(state.PlayerShips).Ships,
            Protobuf.Deserialize<PlayerResearches>(state.PlayerResearches),
            Protobuf.Deserialize<PlayerAccessories>(state.PlayerAccessories).Accessories,
            Protobuf.Deserialize<PlayerVIP>(state.PlayerVIP),
            Protobuf.Deserialize<PlayerSailors>(state.PlayerSailors).Sailors,
            Protobuf.Deserialize<PlayerDayPvpInfo>(state.PlayerDayPvp),
            Protobuf.Deserialize<PlayerItemEffects>(state.PlayerItemEffects).ItemEffects
        );

    /// <summary>
    /// A part that the client doesn't have gives null, which Lines turns into an empty line instead
    /// of failing. Only PlayerSailors has to be there.
    /// </summary>
    public static string[] Of(UserData player) =>
        Lines(
            player.Info,
            // It grows back by itself, at both ends.
            player.Fuel
                is not { } fuel
                ? null
                : new PlayerFuel
                {
                    Value = player.CurrentFuel - fuel.Bonus,
                    Bonus = fuel.Bonus,
                    Max = fuel.Max,
                },
            player.PlayerItems?.Items.Where(static item => item.Value != 0),
            player.Ships?.Ships,
            player.Researches,
            player.PlayerAccessories?.Accessories,
            player.VIPInfo,
            player.PlayerSailors.Values,
            player.PlayerDayPvpInfo,
            player.ItemEffects
        );

    /// <summary>
    /// Repeated lines count: [a, a, b] expected and [a, c] found gives "lacks: a", "lacks: b" and
    /// "has: c".
    /// </summary>
    public static IEnumerable<string> Differences(string where, string[] expected, string[] actual)
    {
        string[] missing = Without(expected, actual),
            added = Without(actual, expected);
        return missing
            .Take(MostTold)
            .Select(line => $"{where} lacks: {line}")
            .Concat(added.Take(MostTold).Select(line => $"{where} has: {line}"));
    }

    private static string[] Without(string[] lines, string[] others)
    {
        // The filter below uses these counts up as it runs, so it may be enumerated just once,
        // which the collection expression does at once.
        var left = others.CountBy(static line => line).ToDictionary();
        return [.. lines.Where(line => left.GetValueOrDefault(line) is 0 || left[line]-- == 0)];
    }

    private static string[] Lines(params object?[] records) =>
        [.. records.SelectMany(static record => record is IEnumerable many ? many.Cast<object>() : [record!]).Select(Describe).Order()];

    /// <summary>
    /// Byte arrays and strings are IEnumerable too, so their cases have to stand before the one for
    /// lists. Lists are sorted, so [3, 1] and [1, 3] give the same text.
    /// </summary>
    private static string Describe(object? value) =>
        value switch
        {
            null => "",
            byte[] bytes => Convert.ToHexString(bytes),
            string text => DatesIn().Replace(text, ""),
            WireMessage message => $"{message.GetType().Name} {{{string.Join(' ', Fields(message))}}}",
            IEnumerable list => $"[{string.Join(", ", list.Cast<object>().Select(Describe).Order())}]",
            _ => $"{value}",
        };

    /// <summary>
    /// Fields that hold nothing or a default are left out, so one that was never set equals one
    /// that was set to 0. DeclaredOnly keeps the properties of base classes out.
    /// </summary>
    private static IEnumerable<string> Fields(WireMessage message) =>
        from property in message.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
        where
            property.GetIndexParameters().Length == 0
            && !IsTime(property.Name)
            && !(message is PlayerInfo && s_forOthers.Contains(property.Name))
            && !(message is PlayerDayPvpInfo && s_forServer.Contains(property.Name))
        let text = Describe(property.GetValue(message))
        where text is not ("" or "0" or "False" or "[]" or "{}")
        select $"{property.Name}={text}";

    [GeneratedRegex(@"\d{4}-\d\d-\d\d \d\d:\d\d:\d\d")]
    private static partial Regex DatesIn();

    /// <summary>
    /// The case counts: "BeginTime" and "ExpireAt" are times, "Format" is not.
    /// </summary>
    private static bool IsTime(string name) => Array.Exists(["At", "Time", "Timestamp"], name.EndsWith);
}
