using Keel;
using Orvanta.Common.proto;
using Orvanta.Db;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Tests.Data;

public sealed class GameTableTests : IDisposable
{
    private readonly TestGame _game = new();

    private static GameDataManager Tables => GameDataManager.ShareManager;

    public void Dispose() => _game.Dispose();

    /// <summary>Their keys are put together, so the build can't check them.</summary>
    [Theory]
    [InlineData("ActivityCDKYError", typeof(GiftCode.GiftCodeError))]
    [InlineData("E_ResearchError_", typeof(ResearchResponse.ResearchError))]
    [InlineData("E_TaskReceiveError_", typeof(ReceiveTaskRewardResponse.ReceiveTaskRewardError))]
    [InlineData("event_refused_", typeof(ActivityReward.ActivityRewardError))]
    [InlineData("", typeof(CommonErrorCode))]
    public void A_refusal_has_a_text(string prefix, Type reasons) =>
        Assert.All(
            Enum.GetNames(reasons).Skip(1).Select(reason => prefix + reason),
            key => Assert.NotEqual(key, Tables.GetLocalizedString(key))
        );

    [Fact]
    public void Every_error_identifier_has_a_text() =>
        Assert.DoesNotContain(
            typeof(Constants).GetFields().Select(field => field.GetValue(null)).OfType<string>(),
            key => key.StartsWith("E_") && Tables.GetLocalizedString(key) == key
        );

    [Theory]
    [InlineData(0, "Captain", "Captain")]
    [InlineData(6, "Tanaka", "다나카")]
    public void Only_a_robots_name_is_told_in_the_players_language(long robot, string name, string shown)
    {
        _game.Engine.Texts.Replace("Korean", new Dictionary<string, string>());
        Assert.Equal(shown, new BattlePlayer { BattleRobotId = robot, Name = name }.GetName());
    }

    [Fact]
    public void The_login_reads_the_catalogue_in_steps_and_only_once()
    {
        GameTables.Catalogue = null;
        MainScreen screen = new Node("loading").Add<MainScreen>();
        Assert.Equal([10, 30, 66, 100], Load());
        Rules.Catalogue.ItemCatalogue catalogue = GameTables.Catalogue;
        Assert.Equal(Enumerable.Range(0, 101).Select(percent => (long)percent), Load());
        Assert.Same(catalogue, GameTables.Catalogue);

        IEnumerable<long> Load()
        {
            (List<long> steps, bool done) = (new List<long>(), false);
            screen.Run(ItemManager.Init(() => done = true, error => Assert.Fail(error.Message)));
            while (!done)
            {
                steps.Add(ItemManager.LoadStep);
                _game.Engine.Play(1.0 / 60);
            }
            return steps.Append(ItemManager.LoadStep).Distinct();
        }
    }

    [Fact]
    public void A_failed_load_is_told_and_the_next_one_begins_anew()
    {
        _game.Logged.Expect("no such database");
        GameTables.Catalogue = null;
        MainScreen screen = new Node("loading").Add<MainScreen>();
        (int failures, bool done) = (0, false);
        UseDatabase(Path.Combine(Path.GetTempPath(), "no such database"));
        Start();
        Assert.Equal((1, false), (failures, done));
        UseDatabase(BuiltTables.Database.Path);
        Start();
        Assert.Equal((1, true), (failures, done));

        void Start()
        {
            screen.Run(ItemManager.Init(() => done = true, _ => failures++));
            _game.Engine.Play(1);
        }
    }

    [Fact]
    public void An_update_of_the_database_reaches_everybody()
    {
        string file = Path.GetTempFileName();
        try
        {
            File.Copy(BuiltTables.Database.Path, file, overwrite: true);
            UseDatabase(file);
            (GameDataManager tables, OptionTable options) = (Tables, ClientConfig.Options);
            long rate = Tables.GetGameOption(GameOptionType.ExchangeGoldRate);
            DB.ReleaseAllDb();
            Assert.Same(tables, Tables);

            DB.ReleaseAllDb();
            var update = new DB(new DbConfig("update", file, BuiltTables.Database.Key, Writable: true));
            update.Run("update common_option_prototypes set value = value + 1 where keyname = 'exchange_gold_rate'");
            update.Destory();
            File.SetLastWriteTimeUtc(file, DateTime.UnixEpoch);
            Assert.Equal(rate + 1, Tables.GetGameOption("exchange_gold_rate"));
            Assert.NotSame(options, ClientConfig.Options);
        }
        finally
        {
            DB.ReleaseAllDb();
            File.Delete(file);
        }
    }

    [Theory]
    [InlineData("Korean", 4, "kr_KR")]
    [InlineData("English", 2, "en_US")]
    [InlineData("Japanese", 1, "zh_CN")]
    public void Names_are_in_the_players_language(string language, long id, string key)
    {
        _game.Engine.Texts.Replace(language, new Dictionary<string, string> { ["only here"] = "found" });
        Assert.Equal((id, key), (Tables.LanguageId, Tables.LanguageKey));
        using DbQuery? row = DB.Get().ReadOne("select text from text_prototypes where key = 'ship_Erie' and language = ?", id);
        Assert.Equal(row!.GetString("text"), TestGame.TypeOf("Erie").Name);
        Assert.Equal("found", Tables.GetLocalizedString("only here"));
    }

    [Fact]
    public void Ships_are_rated_by_their_properties()
    {
        var weapons = new Dictionary<string, double> { ["gun_count"] = 4, ["gun_damage"] = 250 };
        double weighed = Tables
            .GetPropertyKeyNames(SynthesizedAttributeName.gun)
            .Intersect(weapons.Keys)
            .Sum(key => Tables.GetPropertyCapacityValue(weapons[key], key));
        Assert.Equal(10 + weighed, Tables.GetShipCapacity(SynthesizedAttributeName.gun, weapons), 1e-9);

        PlayerShip ship = _game.Player.GetShip(TestGame.FirstShip)!;
        Assert.InRange(
            Tables.GetShipCapacity(ship, SynthesizedAttributeName.gun),
            1,
            Tables.GetAllShipMaxCapacity(SynthesizedAttributeName.gun)
        );
        Assert.Equal(
            (0, 0),
            (Tables.GetAllShipMaxCapacity("sum_of_nothing"), Tables.GetShipCapacity("sum_airplane", new ShipProperties()))
        );
        Assert.True(Tables.GetAllShipMaxCapacity("sum_airplane") > 0);
    }

    [Fact]
    public void Battles_have_their_medals_maps_and_places()
    {
        _game.Logged.Expect("map size, nowhere");
        Assert.Equal(
            (BattleMedal.HitArmorBody, BattleMedal.Max),
            (Tables.GetBattleMedal(BattleDamageEffect.magazine_breakdown), Tables.GetBattleMedal(BuffStatus.debuff_collision))
        );
        Assert.True(Tables.GetBattleMapRange("Hawaii").X > 0 && Tables.GetBattleMapRange("nowhere").X == 0);
        Assert.True(
            Tables.GetTorpedoProtectDistance() > 0 && Tables.GetPVPFuelCost() > 0 && Tables.GetPVPBattleDurationByBattleId(101) > 0
        );
        Assert.Equal(("", 0), (Tables.GetBattleMode(-1), Tables.GetPVPBattleDurationByBattleId(-1)));

        var location = new SpawnLocation
        {
            LocationX = 100,
            LocationY = 1,
            LocationZ = -50,
            Angle = 90,
        };
        Assert.Equal((100, 1, -50), At());
        location.Radius = 10;
        for (int i = 0; i < 50; i++)
            Assert.InRange(At().Item1, 90, 110);

        (float, float, float) At() =>
            Tables.GetPositonAndRotationByLocation(location).Position is var place ? (place.X, place.Y, place.Z) : default;
    }

    private static void UseDatabase(string path)
    {
        DB.ReleaseAllDb();
        DB.DbConfigs = [BuiltTables.Database with { Path = path }];
    }

    private sealed class MainScreen : Component
    {
        public new void Run(IEnumerable<Wait> routine) => base.Run(routine);
    }
}
