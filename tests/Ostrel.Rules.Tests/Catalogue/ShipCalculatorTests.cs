/*
 * Checks how ShipCalculator adds up one property, the velocity of Albany, from its engine, skin,
 * accessories and crew. The constructor sets up the ship with the plain engine, which gives 30,
 * and a small set of sailor rules; each test then adds to _ship, _sailors or the clock and
 * calculates again. The calculator asks _sailors and the clock when it is used, so changes made
 * after the constructor count.
 */
using Microsoft.Extensions.Time.Testing;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using static Ostrel.Rules.Tests.Catalogue.SmallCatalogue;
using ShipProperty = Orvanta.Common.proto.ShipProperty;
using ValueType = Orvanta.Common.Battle.ValueType;

namespace Ostrel.Rules.Tests.Catalogue;

public class ShipCalculatorTests
{
    private const long Velocity = 2;
    /// <summary>
    /// Runs from 1 May for 30 days and so ends on 31 May, 11 days after the start of _time.
    /// </summary>
    private const string Lent = """{"type":"season_pass","time":"2026-05-01","valid_days":30}""";

    private readonly FakeTimeProvider _time = new(new DateTimeOffset(2026, 5, 20, 0, 0, 0, TimeSpan.Zero));
    private readonly Dictionary<long, PlayerSailor> _sailors = [];
    private readonly PlayerShip _ship = new() { PiShipId = Albany, Components = new PlayerShipComponents() };
    private readonly ShipCalculator _calculator;

    public ShipCalculatorTests()
    {
        // Gives 1, 2 or 3 at sailor levels 1 to 3.
        var faster = new SailorSkill(1, "", new SkillEffect(0, Velocity, new ValueInfo(ValueType.Numerical, 1))) { LevelValue = [1, 2, 3] };
        // 32 is the carrier in SmallCatalogue and Albany is a destroyer, so this 100 must not show
        // in any speed below.
        var forCarriers = new SailorSkill(2, "", new SkillEffect(32, Velocity, new ValueInfo(ValueType.Numerical, 100)))
        {
            LevelValue = [],
        };
        var rules = new SailorSkillManager(
            new Dictionary<int, SailorTemplate> { [7] = new() { Skills = [faster, forCarriers] } },
            new Dictionary<int, SailorTalentTemplate>(),
            new Dictionary<int, SailorSkill> { [1] = faster },
            null
        )
        {
            Upgrades = [new SailorUpgrade { SailorLevel = 1 }, new SailorUpgrade { SailorLevel = 2, RequiredExperience = 50 }],
        };
        // GetValueOrDefault gives null for an id that is not in _sailors, which is how a sailor is
        // unknown.
        _calculator = new ShipCalculator(Load(), rules, _time, _sailors.GetValueOrDefault);
        _ship.Components!.SetInuseComponent(1, Engine);
    }

    /// <summary>
    /// Calculated anew at each reading, so two readings in one test can differ.
    /// </summary>
    private double Speed => _calculator.Calculate(_ship, withCrew: true).Values[Velocity];

    [Fact]
    public void Shares_count_on_the_ships_own_value_and_amounts_on_top()
    {
        _ship.DecorationItemId = Skin;
        _ship.Accessories.Add(new PlayerShipAccessory { Accessory = new PlayerAccessory { PiAccessoryId = Periscope } });
        ShipValues values = _calculator.Calculate(_ship, withCrew: false);
        // The shares 0.5 of the skin and 0.1 of the accessory are added first and taken of the
        // engine's 30, which gives 18. The 5 comes on top and is not multiplied: 53 in all.
        Assert.Equal(30 + (0.6 * 30) + 5, values.Values[Velocity], 1e-12);
        Assert.Equal(30, values.ToDictionary()[Velocity].InitialValue);

        var overrides = new ShipProperties();
        overrides.Items.Add(new ShipProperty { Id = Velocity, Value = 3 });
        // An override takes the place of the whole sum; the 30, the shares and the 5 are gone.
        Assert.Equal(3, _calculator.Calculate(_ship, withCrew: false, overrides).Values[Velocity]);
    }

    [Fact]
    public void What_is_lent_counts_until_its_time_has_run_out()
    {
        _ship.Accessories.Add(
            new PlayerShipAccessory
            {
                Accessory = new PlayerAccessory { PiAccessoryId = Periscope, Attributes = Lent },
            }
        );
        // 30 and a tenth of it and 5. After eleven days the accessory gives nothing, and the
        // engine's 30 is left.
        Assert.Equal(38, Speed);
        _time.Advance(TimeSpan.FromDays(11));
        Assert.Equal(30, Speed);
    }

    [Fact]
    public void A_lease_begins_when_the_record_is_made()
    {
        TextTables tables = Tables();
        // Adds a sixth column. The first Replace puts an empty cell on all lines but the last,
        // which has no line break after it. The heading is named next and needs the bar just
        // added; the last row, the accessory, gets its cell by the third Replace.
        tables["SelectAllItemProperties"] = tables["SelectAllItemProperties"]
            .Replace("\n", "|\n")
            .Replace("effect|extend|", "effect|extend|attributes")
            .Replace("400|50|scope||", """400|50|scope|||{"type":"season_pass","valid_days":30}""");
        string lent = Load(tables).Items[Periscope].AttributesFrom(_time);

        _time.Advance(TimeSpan.FromDays(29));
        Assert.False(Rental.HasExpired(lent, _time));
        // Exactly thirty days after the start the lease has already run out.
        _time.Advance(TimeSpan.FromDays(1));
        Assert.True(Rental.HasExpired(lent, _time));
    }

    [Fact]
    public void The_crew_counts_up_to_the_first_station_whose_sailor_nobody_knows()
    {
        // Station 0 has no sailor and is passed over, while the unknown sailor 2 ends the count,
        // so sailor 3 is not reached at first.
        foreach (long id in new long[] { 0, 1, 2, 3 })
            _ship.SailorSlots.Add(new PlayerShipSailorSlot { PlayerSailorId = id });
        _sailors[1] = new PlayerSailor
        {
            SailorTitleId = 7,
            Experience = 50,
            BornSkills = { 1 },
        };
        _sailors[3] = new PlayerSailor { SailorTitleId = 7 };
        // An experience of 50 makes sailor 1 level 2, where the skill gives 2: once from template
        // 7 and once as a born skill. Sailors 2 and 3 are level 1 and add 1 each once both are
        // known.
        Assert.Equal(30 + 2 + 2, Speed);
        _sailors[2] = new PlayerSailor { SailorTitleId = 7 };
        Assert.Equal(30 + 2 + 2 + 1 + 1, Speed);
    }

    [Fact]
    public void A_place_without_a_component_gives_nothing()
    {
        _ship.Components!.SetInuseComponent(1, 0);
        Assert.Empty(_calculator.Calculate(_ship, withCrew: false).Values);
    }
}
