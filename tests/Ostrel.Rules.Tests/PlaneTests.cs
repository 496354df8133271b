/*
 * Checks how a team of planes loses and regains its planes, and what flak, bombs and torpedoes do
 * when planes are involved. The constructor gives the target ship one torpedo team with id 7, and
 * xUnit builds a new instance for each test case, so no losses carry over. The tests act on that
 * team directly or send a report through Fire or Drop to the battle's calculator, with player 1
 * attacking player 2.
 */
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BattleAttackType;

namespace Ostrel.Rules.Tests;

public sealed class PlaneTests
{
    private readonly TestBattle _battle = new();
    private readonly PlaneData _team;

    /// <summary>A team of 3 torpedo planes; a second one waits below deck.</summary>
    public PlaneTests()
    {
        // These values must be in place before PlaneData.Create, which builds the team from the
        // ship's data.
        _battle.Them.With(
            (AirplaneTeamSize, 3),
            (TplaneTeams, 2),
            (AirplaneArrayTorpedo, 1),
            (TplaneDurability, 100),
            (TplaneLaunchTime, 10),
            (TorpedoSupplyTime, 30),
            (TplaneLoading, 20)
        );
        _team = PlaneData.Create(7, PlaneType.Torpedo, _battle.Them.ShipData)!;
        _battle.Them.AddPlane(_team);
    }

    [Fact]
    public void A_team_loses_plane_by_plane_and_refills_from_the_garage_until_that_is_empty()
    {
        Assert.Equal((100, 300, 3), (_team.Durability, _team.TeamDurability, _team.TeamAlivePlanes));
        // Plain subtraction would leave 300 - 150 = 150; the expected 200 is two whole planes of
        // 100.
        Assert.Equal(1, _team.DecrDurability(150, out int left)); // what the leading plane cannot take is lost
        Assert.Equal((200, 2, 100), (left, _team.TeamAlivePlanes, _team.Durability));
        Assert.Equal(0, _team.DecrDurability(-1, out _));

        // Landing takes one of the three planes in the garage to fill the gap, which leaves two
        // for the losses further down. TakeOff is refused until FlyableAt and succeeds at that
        // very moment.
        Assert.True(_team.Land(isLand: true));
        Assert.Equal((3, 300, _battle.Rules.Now.AddSeconds(60)), (_team.TeamAlivePlanes, _team.TeamDurability, _team.FlyableAt));
        Assert.False(_team.TakeOff());
        _battle.Pass(60);
        Assert.True(_team.TakeOff());

        for (int i = 0; i < 3; i++)
            _team.DecrDurability(100, out _);
        Assert.Equal((2, false), (_team.TeamAlivePlanes, _team.TeamDestoryed)); // the garage gave its last two
        for (int i = 0; i < 2; i++)
            _team.DecrDurability(100, out _);
        Assert.Equal((0, true, false), (_team.TeamAlivePlanes, _team.TeamDestoryed, _team.TakeOff()));
    }

    /// <summary>
    /// Damage is whole at the centre, half at the radius of 10 (60 becomes 30, so 300 becomes 270)
    /// and zero far outside.
    /// </summary>
    [Theory]
    [InlineData(0, 60, 200, 1)]
    [InlineData(10, 30, 270, 0)]
    [InlineData(99, 0, 300, 0)]
    public void Flak_hurts_by_its_distance(double distance, int damage, int teamDurability, int destroyed)
    {
        _battle.Us.With((AntigunCount, 4), (MAntigunRange, 3), (MAntigunDamage, 60), (MAntigunBoomRadius, 10));
        if (distance == 0)
        {
            // Leaves the leading plane 60 points, which a direct hit of 60 just uses up: 300 - 40
            // - 60 = 200 and one plane destroyed.
            _team.DecrDurability(40, out _);
            teamDurability = 200;
        }
        PlaneDamagePacket hit = Fire(m_antiaircraft_gun, distance)!;
        Assert.Equal((damage, teamDurability, destroyed), (hit.Value, hit.Durability, hit.DestroyedPlanes));
    }

    [Fact]
    public void Flak_that_the_ship_lacks_and_planes_on_deck_are_left_out()
    {
        _battle.Us.With((AntigunCount, 4), (MAntigunRange, 3), (MAntigunDamage, 60));
        using IDisposable _ = Log.RedirectTo((_, _) => { });
        // Null means that no packet came back at all, unlike the packet with value zero further
        // down.
        Assert.Null(Fire(s_antiaircraft_gun, 1));
        Assert.Null(Fire(he_gun, 1));
        Assert.Equal(0, Fire(m_antiaircraft_gun, 1)!.Value); // shells without a radius
        _team.Land(isLand: true);
        _battle.Pass(31);
        Assert.Null(Fire(m_antiaircraft_gun, 1));
    }

    [Fact]
    public void Bombs_and_torpedoes_need_the_plane_that_dropped_them()
    {
        _battle.Us.With((TplaneDurability, 1), (TplaneDamage, 100), (BplaneDurability, 1), (BDamage, 100), (BomberPenetration, 5));
        _battle.Them.With((ArmorDepth, 1));
        // The number of the enum member doubles as the plane's id; the results below need torpedo
        // to be 1 and bomber 2.
        foreach (PlaneType type in new[] { PlaneType.Torpedo, PlaneType.Bomber })
            _battle.Us.AddPlane(PlaneData.Create((int)type, type, _battle.Us.ShipData)!);
        // 75 is 100 times 0.75, the middle of the configured body range of 0.5 to 1. A plane of
        // the wrong type yields zero, an id that the ship lacks yields null.
        Assert.Equal([75, 0, null], new[] { 1, 2, 3 }.Select(plane => Drop(plane_torpedo, plane)));
        Assert.Equal([0, 75, null], new[] { 1, 2, 0 }.Select(plane => Drop(plane_bomb, plane)));
    }

    private long? Drop(BattleAttackType weapon, int plane)
    {
        var report = new UnderAttackPacket
        {
            AttackPlayerId = 1,
            UnderAttackPlayerId = 2,
            AttackType = weapon,
            WeaponLauncherId = plane,
        };
        return _battle.Rules.Calculator.CalculateDamage(report, _battle.Us, _battle.Them, null)?.Value;
    }

    private PlaneDamagePacket? Fire(BattleAttackType guns, double distance)
    {
        // The object id must equal the 7 given to the team in the constructor.
        var report = new PlaneUnderAttack
        {
            AttackType = guns,
            AttackPlayerId = 1,
            UnderAttackPlayerId = 2,
            UnderAttackObjectId = 7,
        };
        report.Data.Add(distance);
        return _battle.Rules.Calculator.CalculatePlaneDamage(report, _battle.Us, _battle.Them, null);
    }
}
