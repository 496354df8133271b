/*
 * Checks how settings are read: options, tasks and item prototypes from database tables, switches
 * from JSON, and the layout height from the screen's pixels. Every test has its own in-memory
 * database, as xUnit makes a new instance for each, and Dispose destroys it. A test that reads
 * tables first creates those it needs, then hands _db to the reader, for options and tasks
 * together with the statements in s_sqls.
 */
using System.Xml.Linq;
using Orvanta.Db;

namespace Orvanta.Common.Tests.Foundation;

public sealed class OptionTests : IDisposable
{
    private static readonly SqlFile s_sqls = new(
        "test.xml",
        XElement.Parse(
            """
            <sqls>
              <sql name="SelectOptions">select keyname, value from common_option_prototypes</sql>
              <sql name="SelectTasks">select * from task_prototypes</sql>
            </sqls>
            """
        )
    );

    /// <summary>
    /// Must be writable, since the tests create and fill the tables through it.
    /// </summary>
    private readonly DB _db = new(new DbConfig("test", ":memory:", Writable: true));

    public void Dispose() => _db.Destory();

    [Fact]
    public void ATextOptionWinsOverANumber()
    {
        _db.Run("create table common_string_option_prototypes (keyname text, value text)");
        _db.Run("create table common_option_prototypes (keyname text, value integer)");
        _db.Run("insert into common_string_option_prototypes values ('both', 'text')");
        _db.Run("insert into common_option_prototypes values ('both', 1), ('number', -5)");

        var options = OptionTable.Read(_db, s_sqls);
        // The key in both tables gives its text, a number comes out as text, and an unknown key
        // gives null and no exception.
        Assert.Equal(("text", "-5", null), (options["both"], options["number"], options["none"]));
    }

    [Fact]
    public void ReadsTasksWithEmptyLinksAndTimes()
    {
        _db.Run(
            """
            create table task_prototypes (id integer, category integer, name text, i18n_name text, i18n_detail text, link text,
                minrank integer, comp_func text, reset_type text, reset_time text, condition_val integer, day_of_week integer)
            """
        );
        _db.Run("insert into task_prototypes values (7, 2, 'n', 'i', 'd', '12', 3, 'f', 'daily', '{\"at\": 5}', 100, 1)");
        // The link is no number and the time is blank: they are read as 0 and as an empty object,
        // so callers need no null check.
        _db.Run("insert into task_prototypes values (8, 5, 'n', 'i', 'd', 'x', 3, 'f', 'daily', '  ', 100, 1)");

        var tasks = new TaskManager(_db, s_sqls);
        TaskConfig task = tasks.GetTaskConf(7)!;
        Assert.Equal((TaskCategory.Daily, 12, 100, 5), (task.Category, task.Link, task.ConditionVal, (int)task.reset_time["at"]!));
        Assert.Equal((0, 0), (tasks.GetTaskConf(8)!.Link, tasks.GetTaskConf(8)!.reset_time.Count));
        Assert.Null(tasks.GetTaskConf(9));
    }

    [Fact]
    public void SharesItemPrototypesBetweenItsMaps()
    {
        _db.Run("create table player_item_prototypes (id integer, keyname text, name text, effect text, attributes text)");
        // Both rows have the same keyname. The map by keyname keeps the later one, and it is the
        // very object found by id, not a second copy.
        _db.Run("insert into player_item_prototypes values (1, 'gold', 'a', null, ''), (2, 'gold', 'b', null, '')");

        var cache = new Cache(() => _db);
        Assert.Equal(2, cache.PlayerItems.Count);
        Assert.Same(cache.PlayerItemsById[2], cache.PlayerItemsByKeyname["gold"]);
        // There is no table for ranks, yet the items above could be read: a map is loaded only
        // when asked for.
        Assert.ThrowsAny<Exception>(() => cache.Ranks);
    }

    [Fact]
    public void SwitchesNotNamedAreOpen()
    {
        var switches = new SwitchManager("""{"Switch":[["ShowVip","off"],["Rangking","On"]],"ShowMinPing":99.9,"MaxTeamRankDiff":-2.5}""");

        Assert.False(switches.IsSwitchOpen(SystemSwitchKey.ShowVip));
        Assert.True(switches.IsSwitchOpen(SystemSwitchKey.Rangking));
        Assert.True(switches.IsSwitchOpen(SystemSwitchKey.ShopMall));
        // Fractions are cut towards zero: -2.5 becomes -2, where rounding down would give -3.
        Assert.Equal((99, -2), (switches.ShowMinPing, switches.MaxTeamRankDiff));
    }

    [Fact]
    public void AMisspelledSwitchEndsTheReadingWithALogLine()
    {
        var log = new List<string>();
        SwitchManager switches;
        // "Shopmall" is not spelled like ShopMall, and reading stops there. ShowVip before it is
        // already closed; BuyingNotice and ShowMinPing after it are not reached and keep their
        // defaults, open and 0.
        using (Log.RedirectTo((_, line) => log.Add(line)))
            switches = new SwitchManager("""{"Switch":[["ShowVip","OFF"],["Shopmall","OFF"],["BuyingNotice","OFF"]],"ShowMinPing":5}""");

        Assert.Single(log);
        Assert.False(switches.IsSwitchOpen(SystemSwitchKey.ShowVip));
        Assert.True(switches.IsSwitchOpen(SystemSwitchKey.BuyingNotice));
        Assert.Equal((0, 10), (switches.ShowMinPing, switches.MaxTeamRankDiff));
    }

    /// <summary>
    /// 720 and 780 are taken as they are, and 1440 is halved to 720. 1080 and 1600 would halve to
    /// 540 and 800, outside the range, so they get 768, as do 781 and 629.
    /// </summary>
    [Theory]
    [InlineData(720, 720)]
    [InlineData(1440, 720)]
    [InlineData(1080, 768)]
    [InlineData(1600, 768)]
    [InlineData(780, 780)]
    [InlineData(781, 768)]
    [InlineData(629, 768)]
    public void LayoutHeightLiesBetween630And780(int pixels, int height) =>
        Assert.Equal(height, GameConstants.GetPhysicalScreenHeight(pixels));
}
