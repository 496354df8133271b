/*
 * Tests how fitted components and skins decide which model a ship gets. The first test maps a
 * component id to a ShipFit, the second spawns a ship with a skin, and the third drives
 * ShipBodyGradeController on a ship on show and waits for the model to catch up with the last
 * request.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Models;
using Ostrel.Client.Tests.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Tests.Battle;

public class ShipGradeTests
{
    /// <summary>
    /// The version is the end of the id: 11001022 gives 2, and 911001023 gives 3 in spite of the
    /// leading 9. An id of 0 falls back to version 1.
    /// </summary>
    [Theory]
    [InlineData(11001021, 1)]
    [InlineData(11001022, 2)]
    [InlineData(911001023, 3)]
    [InlineData(0, 1)]
    public void A_component_shows_as_its_version_on_season_ships_too(long id, int version)
    {
        var components = new PlayerShipComponents();
        components.SetInuseComponent(5, id);

        Assert.Equal(ShipFit.New with { Body = version }, ShipBodyGradeController.FitOf(components));
    }

    [Fact]
    public void A_skin_with_upper_works_of_its_own_keeps_them_in_battle()
    {
        using var battle = new TestBattle("Fletcher");
        Pattern skin = ItemManager.PatternDictionary.Values.First(pattern => pattern.Postfix.Length > 0);

        GameShip ship = battle
            .Engine.Assets.Get<ShipPrefab>(ShipPrefab.PathOf("Fletcher"))!
            .Spawn(Vector3.Zero, Quaternion.Identity, new PlayerShip { DecorationItemId = skin.Id });

        Assert.True(ship.Model.Plan.HasSkinWorks);
        // The player's own Fletcher was spawned without this skin, which shows that the works come
        // from the decoration and not from the class.
        Assert.False(battle.Own.Model.Plan.HasSkinWorks);
    }

    [Fact]
    public void A_ship_on_show_changes_to_the_last_that_was_fitted_and_keeps_her_paint()
    {
        using var host = new TestEngine();
        host.Engine.Assets.Files.AddFolder(ContentFolder.Find());
        var ship = new Node("Ship");
        ShipView view = new Node("Model", ship).Add<ShipView>(v => v.Ship = "Fletcher");
        var paint = new Material("ship");
        view.SetMaterial(paint);
        ShipBodyGradeController grades = ship.Add<ShipBodyGradeController>();

        grades.EquipBody(11007022);
        host.Engine.Frame(0.02);
        // The second body is asked for one frame after the first, so the first may still be under
        // way. The expected fit takes 3 from this call and 2 from the turrets below.
        grades.EquipBody(11007023);
        grades.EquipGunTurrets(11007042);

        Assert.True(host.Engine.PlayUntil(() => view.Model!.Plan.Fit == new ShipFit(3, 2, 1, 1, 1), seconds: 60));
        // A single hull means that the replaced model was removed and not left beside the new one.
        Assert.Single(view.Node.Children, node => node.Name == "Hull");
        Assert.All(view.Node.AllBelow<MeshView>(), part => Assert.Same(paint, part.Material));
    }
}
