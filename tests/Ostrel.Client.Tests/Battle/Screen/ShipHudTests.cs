/*
 * Tests what the battle screen shows of other ships: how much a title tells at a distance, how
 * titles avoid each other, what stays hidden of an unspotted enemy, and how damage numbers add up.
 * Fleet builds the battles with the player's Iowa at the origin and the robots' thinking switched
 * off, so the tests decide where ships are and who hits whom. Time must be played after a change
 * before the screen is read.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests;

public sealed class ShipHudTests
{
    /// <summary>
    /// The player's Iowa is put before the allies. The tests count on that order in GetAllShips: 0
    /// is the player, then come the allies, then the enemies.
    /// </summary>
    private static TestBattle Fleet(SkirmishShip[] allies, params SkirmishShip[] enemies) =>
        new(new SkirmishSetup(TestBattle.OpenSea, [new("Iowa", Vector3.Zero), .. allies], enemies) { RobotsThink = false });

    [Theory]
    [InlineData(false, 1.05f, HudStatus.ship)]
    [InlineData(false, 0.8f, HudStatus.ship_distance)]
    [InlineData(false, 0.5f, HudStatus.ship_distance_blood)]
    [InlineData(true, 0.5f, HudStatus.normal_all)]
    public void A_title_shows_more_the_nearer_its_ship_is(bool isAlly, float partOfRange, HudStatus status)
    {
        using TestBattle battle = Fleet([new("Erie", new Vector3(-900, 0, 0))], new SkirmishShip("Erie", new Vector3(900, 0, 0)));
        // With one ally and one enemy, index 1 is the ally and index 2 the enemy.
        GameShip ship = battle.Manager.GetAllShips()[isAlly ? 1 : 2];
        // Astern, where the crosshair locks nobody.
        ship.Body.Teleport(new Vector3(0, 0, -battle.Own.WeaponRange * partOfRange), Quaternion.Identity);
        battle.Play(0.1);

        Assert.Equal(status, ship.Title().Status);
    }

    [Fact]
    public void Titles_of_ships_in_a_line_do_not_cover_each_other()
    {
        // Ships stand 30 apart with one unit of sideways shift each. Line(45) gives z of 45, 75 up
        // to 195 and Line(60) gives 60, 90 up to 210, so allies and enemies alternate every 15
        // units and their titles crowd together.
        static SkirmishShip[] Line(int from) =>
            [.. Enumerable.Range(0, 6).Select(i => new SkirmishShip("Kongo", new Vector3(i, 0, from + i * 30)))];
        using TestBattle battle = Fleet(Line(45), Line(60));
        battle.Play(1);
        // Titles glide to their places in real time.
        battle.Engine.Time.Scale = 0;
        battle.Play(3);

        List<HUDTitle> shown =
        [
            .. battle.Manager.GetAllShips().Select(HudBattle.Title).Where(t => t.IsVisible && t.HUDContainer.Alpha > 0.1f),
        ];
        Rect[] titles = [.. shown.Select(title => title.HUDContainer.RectIn(null))];
        // Without this count the overlap check below could pass simply because titles were hidden.
        Assert.Equal(6, shown.Count(title => !title.IsAlly));
        // A rectangle overlaps itself, so exactly one match means that no other title touches it.
        Assert.All(titles, title => Assert.Single(titles, other => other.Overlaps(title)));
    }

    [Fact]
    public void An_unspotted_enemy_has_no_title_no_numbers_and_no_icon_on_the_map()
    {
        using TestBattle battle = Fleet([], new SkirmishShip("Fubuki", new Vector3(0, 0, 1500)));
        battle.Play(1.5);
        // The player's own hit would give a damage number, but this enemy is still unspotted, so
        // none may appear.
        battle.Enemy.Hit(battle.Own, 100);
        battle.Play(0.1);
        Assert.False(battle.Enemy.Title().IsVisible);
        Assert.Empty(battle.Enemy.Title().Node.Numbers());
        Assert.Empty(battle.Shown("MiniMap/Ships").AllBelow<ShipMapIcon>(withInactive: false));

        battle.Enemy.Spot();
        battle.Play(0.1);
        Assert.True(battle.Enemy.Title().IsVisible);
        Assert.Single(battle.Shown("MiniMap/Ships").AllBelow<ShipMapIcon>(withInactive: false));
    }

    [Fact]
    public void The_players_shells_add_up_to_one_number_which_outlasts_the_ship()
    {
        using TestBattle battle = Fleet(
            [new("Erie", new Vector3(50, 0, 0))],
            new SkirmishShip("Kongo", new Vector3(0, 0, 100)),
            new SkirmishShip("Kongo", new Vector3(0, 0, -200))
        );
        battle.Play(0.5);
        (GameShip enemy, Node numbers) = (battle.Enemy, battle.Enemy.Title().Text.Node);

        // The player's main gun hits sum to 100 + 200 = 300, even a second apart and with another
        // shell type. The vice_gun hits have a sum of their own, 7 + 5 = 12. The 5000 come from
        // the ally at index 1 and count in neither.
        enemy.Hit(battle.Own, 100);
        enemy.Hit(battle.Own, 7, BattleAttackType.vice_gun);
        enemy.Hit(battle.Own, 5, BattleAttackType.vice_gun);
        enemy.Hit(battle.Manager.GetAllShips()[1], 5000);
        battle.Play(1);
        enemy.Hit(battle.Own, 200, BattleAttackType.ap_gun);
        Assert.Equal(["-300", "-12"], numbers.Numbers());

        battle.Play(2.5);
        // After 2.5 seconds the earlier sums are closed, so this hit starts a new number instead
        // of reading -1000299. It also sinks her, which hides the title while the number must
        // stay.
        enemy.Hit(battle.Own, 999_999);
        battle.Play(0.5);
        Assert.False(enemy.Title().IsVisible);
        Assert.Equal(["-999999"], numbers.Numbers());
    }
}
