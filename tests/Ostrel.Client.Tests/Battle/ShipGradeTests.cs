using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class ShipGradeTests
{
    [Theory]
    [InlineData(false, 105, "105")]
    [InlineData(true, 9103, "101")]
    [InlineData(false, 104, "")]
    public void Guns_show_their_own_grade_or_one_of_the_two_before(bool isSeasonShip, long id, string shown)
    {
        using var engine = new TestEngine();
        var guns = new Node("Guns");
        Node[] grades = [new("101", guns), new("105", guns)];

        guns.Add<ShipBodyGradeController>(c => (c.GunTurrets, c.isSeasonShip) = (guns, isSeasonShip)).EquipGunTurrets(id);

        Assert.Equal(shown, string.Concat(grades.Where(grade => grade.Active).Select(grade => grade.Name)));
    }
}
