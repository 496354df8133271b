using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>
/// Shows the parts of a ship that belong to her fitted hull, guns and tubes. Each list is a node whose children are named by component
/// id; a ship with one look has none.
/// </summary>
public sealed class ShipBodyGradeController : Component
{
    private const long HullType = 5,
        GunType = 7,
        TorpedoType = 8;

    public Node? Grades,
        TorpedoTurrets,
        GunTurrets;

    /// <summary>Her component ids have a 9 before the ordinary id.</summary>
    public bool isSeasonShip;

    public void EquipComponents(PlayerShipComponents? components)
    {
        EquipBody(components?.GetInuseComponent(HullType) ?? 0);
        EquipTorpdoTurrets(components?.GetInuseComponent(TorpedoType) ?? 0);
        EquipGunTurrets(components?.GetInuseComponent(GunType) ?? 0);
    }

    public void EquipBody(long id) => Show(Grades, id, fallbacks: 0);

    public void EquipTorpdoTurrets(long id) => Show(TorpedoTurrets, id, fallbacks: 0);

    /// <summary>A refit without a look of its own keeps that of one of the two before it.</summary>
    public void EquipGunTurrets(long id) => Show(GunTurrets, id, fallbacks: 2);

    private void Show(Node? list, long id, int fallbacks)
    {
        if (list is null)
            return;
        if (isSeasonShip)
            id -= 9 * (long)Math.Pow(10, id.ToString().Length - 1);
        Node? shown = null;
        for (int back = 0; back <= fallbacks; back++)
            shown ??= list.Child((id - back).ToString());
        foreach (Node grade in list.Children)
            grade.Active = grade == shown;
    }

    /// <summary>Comes with the ship's record when her data has loaded.</summary>
    private void SetPatternOnShip(Ships.ShipPattern pattern)
    {
        isSeasonShip = Node.Get<GameShip>()?.shipProto?.KeyName.StartsWith('@') ?? isSeasonShip;
        EquipComponents(pattern.ShipData?.Components);
    }
}
