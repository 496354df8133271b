/*
 * Builds the content in a folder of its own and looks at the database and statements that come
 * out, or at the errors when a source file was spoilt first. Most tests follow one path: Replace
 * changes a source file by a regular expression and gives the line of the change, Build runs the
 * steps, and the report or the database is compared. The test framework makes a new object for
 * each case, so a change made for one case does not reach the next.
 */
using System.Xml.Linq;
using Orvanta;
using Orvanta.Common;
using Orvanta.Db;
using Ostrel.Content.Tables;

namespace Ostrel.Content.Tests;

public sealed class TablesStepTests : IDisposable
{
    private readonly ContentFolder _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void The_games_tables_are_in_order_and_built_once()
    {
        Assert.Empty(_content.Build().Report.Errors);
        string database = Path.Combine(_content.Output, TablesStep.DatabaseFile);
        byte[] first = File.ReadAllBytes(database);
        // The old time serves as a mark: if the second build wrote the file again, the mark would
        // be gone.
        File.SetLastWriteTimeUtc(database, DateTime.UnixEpoch);

        _content.Build();
        Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(database));

        // With the file gone the build must write it anew, and equal bytes show that nothing such
        // as the time of the build gets into it.
        File.Delete(database);
        _content.Build();
        Assert.Equal(first, File.ReadAllBytes(database));
    }

    [Fact]
    public void The_game_opens_the_database_with_its_key_only()
    {
        _content.Build("0x00112233445566778899AABBCCDDEEFF");
        string path = Path.Combine(_content.Output, TablesStep.DatabaseFile);
        const string Ship = "select keyname from ship_prototypes where id = ?";
        var keyed = new DB(new DbConfig("keyed", path, "0x00112233445566778899AABBCCDDEEFF"));
        Assert.Equal("Erie", keyed.ReadOne(Ship, 11001)?["keyname"]);
        keyed.Destory();

        // The same file opened without the key. The constructor stands outside the assertion, so
        // it is the first read that has to fail.
        var open = new DB(new DbConfig("open", path));
        Assert.Throws<DatabaseException>(() => open.ReadOne(Ship, 11001));
        open.Destory();
    }

    [Fact]
    public void The_shared_library_reads_its_tables()
    {
        // The lookbehind keeps the name of the option and replaces just its value. The new values
        // are unlikely ones, so finding them below shows that they came from these sources through
        // the build.
        _content.Replace("tables/common_string_options.tsv", @"(?<=^day_refresh_offset\t).+", "7h");
        _content.Replace("tables/common_option.tsv", @"(?<=^exchange_gold_rate\t).+", "777");
        _content.Replace("tables/options/system_function_switch.json", @"(?<=""ShowMinPing"": )\d+", "77");
        _content.Build();
        var db = new DB(new DbConfig("built", Path.Combine(_content.Output, TablesStep.DatabaseFile)));
        var sqls = new SqlFile(TablesStep.StatementsFile, XElement.Load(Path.Combine(_content.Output, TablesStep.StatementsFile)));
        var options = OptionTable.Read(db, sqls);
        Assert.Equal("7h", options["day_refresh_offset"]);
        Assert.Equal("777", options["exchange_gold_rate"]);
        var switches = new SwitchManager(options["system_function_switch"]);
        Assert.False(switches.IsSwitchOpen(SystemSwitchKey.HideENCustomized));
        Assert.Equal(77, switches.ShowMinPing);
        Assert.Equal(11, new TaskManager(db, sqls).GetTaskConf(1)?.Link);
        var cache = new Cache(() => db);
        Assert.Equal("rank_2", cache.Ranks[1].Keyname);
        Assert.Equal(11, cache.PlayerItemsByKeyname["gold"].Id);
        // The database is given up last, because the cache was handed a function that returns it.
        db.Destory();
    }

    /// <summary>
    /// Each case spoils one spot. Where a lookbehind or lookahead stands in the pattern, the text
    /// around the spot must match but is kept. For example, diamond gets the id 11 in place of 12;
    /// gold has 11 already, so the build tells that id 11 is there twice.
    /// </summary>
    [Theory]
    [InlineData("tables/items.tsv", "gold\tnormal", "gold\tnothing", "\"nothing\" is not in item_sub_family")]
    [InlineData("tables/items.tsv", "12\tdiamond", "11\tdiamond", "id 11 is there twice in player_item")]
    [InlineData("tables/ship_nation.tsv", "3\tDE", "three\tDE", "id is no whole number")]
    [InlineData("tables/task_reward.tsv", @"experience(?=\*)", "silver", "there is no item \"silver\"")]
    [InlineData("tables/quality.tsv", "quality_gold", "quality_tin", "there is no text \"quality_tin\"")]
    [InlineData("tables/options/friend_gift.json", @"\{", "", "bad JSON")]
    [InlineData("tables/ships.tsv", @"(?<=\t)A\d B\d[^\t]*", "three", "turrets: write them as \"A3 B3 Y3\"")]
    [InlineData("tables/ships.tsv", @"(?<=\tdestroyer\t\d\t)Erie", "Yamato", "after: Yamato is no lower ship of the same nation")]
    [InlineData("tables/ships.tsv", @"diamond\*\d+", "1900", "\"1900\" is no price like \"diamond*300\"")]
    [InlineData(
        "tables/sailor_talents.tsv",
        "turret_speed",
        "gun_firing_rate",
        "talent_rapid_fire needs a positive value and a status that no battle item gives"
    )]
    [InlineData(
        "tables/activity.tsv",
        "GrowthFundTemplate",
        "MissingTemplate",
        "growth_fund needs the page MissingTemplate, which there is not"
    )]
    [InlineData("tables/ships.tsv", "\ttraits", "\tcharacter", "there is no column traits")]
    [InlineData("texts/ships.tsv", @"(?<=^ship_Erie\t[^\t]*\t)[^\t]+", "", "the text \"ship_Erie\" has no en")]
    [InlineData("texts/game.tsv", @"(?<=^vip_MaxFuel\t[^\t]*)\{0\}", "", "the text \"vip_MaxFuel\" lacks {0} in some languages")]
    [InlineData(
        "texts/ships.tsv",
        @"(?<=^battleship\t.*)戰艦",
        "戰列艦",
        "the text \"battleship\" says \"戰列艦\"; the game's word is \"戰艦\""
    )]
    [InlineData("tables/sql/options.sql", "select keyname, value from", "select keyname from", "SelectOptions gives the columns keyname")]
    [InlineData(
        "tables/sql/options.sql",
        "select keyname, value from",
        "select keyname, null as value from",
        "SelectOptions gives null for value in row 1"
    )]
    [InlineData(
        "tables/sql/options.sql",
        "common_option_prototypes order",
        "nowhere order",
        "SelectOptions fails: SQLite Error 1: 'no such table: nowhere'."
    )]
    [InlineData("tables/items.tsv", @"""eff"":\[[^\]]*\]", "\"eff\":[5,10]", "$.effects[0].eff needs six numbers")]
    [InlineData("tables/missions/Reef.mission", "on seen orders", "on sean orders", "nothing leads to the trigger \"sean\"")]
    [InlineData("tables/missions/Reef.mission", "after=", "afte=", "\"afte\" means nothing here")]
    [InlineData("tables/missions/Reef.mission", "reef_scouts", "reef_scout", "there is no text \"reef_scout\"")]
    [InlineData("tables/missions/Fjord.mission", "sail Marigold", "sail Daisy", "there is no ship \"Daisy\" above")]
    [InlineData("tables/missions/Fjord.mission", "looks=Freighter", "looks=Liner", "there is no merchant ship \"Liner\"")]
    [InlineData("tables/missions/Reef.mission", @"star costTime \d+", "star costTime", "costTime needs the minutes")]
    [InlineData("tables/missions/Harbour.mission", "reveal Passage", "reveal Tunnel", "the scene Headland has no node \"Tunnel\"")]
    [InlineData("tables/missions/Ice.mission", "debuff_fire", "fire", "buffType is not a known BuffStatus")]
    public void A_mistake_is_refused_with_its_place(string file, string pattern, string replacement, string message)
    {
        // The line is kept because the error must name it.
        int line = _content.Replace(file, pattern, replacement);
        IReadOnlyList<string> errors = _content.Build().Report.Errors;
        Assert.Contains(
            errors,
            e =>
                e.EndsWith(": " + message, StringComparison.Ordinal)
                && e.StartsWith($"content/{file}:{(file.EndsWith("sql") ? line - 1 : line)}:", StringComparison.Ordinal)
        );
        // A refused build must leave no database that the game could open.
        Assert.False(File.Exists(Path.Combine(_content.Output, TablesStep.DatabaseFile)));
    }

    [Fact]
    public void Mistakes_in_several_files_are_told_at_once()
    {
        // The lookahead skips the heading zh, so it is the text of a row that goes missing and not
        // the column.
        _content.Replace("texts/archives.tsv", @"(?<=^\w+\t)(?!zh\t)[^\t]+", "");
        _content.Replace("texts/ships.tsv", @"(?<=^ship_Erie\t)[^\t]+", "");
        // Collection asks for exactly these two errors in this order, so the first faulty file may
        // not stop the check of the second.
        Assert.Collection(
            _content.Build().Report.Errors,
            error => Assert.EndsWith("has no zh", error),
            error => Assert.EndsWith("\"ship_Erie\" has no zh", error)
        );
    }

    /// <summary>Faults of a ship follow from formulas, so they are told at the ship and not where a number was changed.</summary>
    [Theory]
    [InlineData(
        "tables/options/BattleCalculateConfigs.json",
        @"""armorPropertyId"": \d+",
        "\"armorPropertyId\": 0",
        "its ap_gun fails on Erie: ship 11001 of 11001 lacks property 0"
    )]
    [InlineData("tables/ship_classes.tsv", @"(?<=^destroyer\t([^\t]*\t){4})[^\t]+", "0", "its ap_gun harms no ship")]
    [InlineData("tables/ship_classes.tsv", @"(?<=^destroyer\t([^\t]*\t){2})[^\t]+", "0", "Fletcher: durability must be above 0")]
    public void A_ship_that_cannot_fight_is_refused(string file, string pattern, string replacement, string message)
    {
        // The line of the change is not used here. The two patterns for ship_classes count cells:
        // {4} passes four cells after the name and changes the sixth column, {2} changes the
        // fourth.
        _content.Replace(file, pattern, replacement);
        Assert.Contains(_content.Build().Report.Errors, e => e.EndsWith(": " + message, StringComparison.Ordinal));
    }

    [Fact]
    public void A_row_that_the_game_needs_is_missed()
    {
        // The row stays and is well formed, but under another name, so what is missed is the name
        // that the game asks for.
        _content.Replace("tables/common_option.tsv", "call_up_sailor_cost", "call_up_cost");
        Assert.Contains(
            _content.Build().Report.Errors,
            e => e.EndsWith("common_option has no call_up_sailor_cost", StringComparison.Ordinal)
        );
    }
}
