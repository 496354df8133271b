namespace Ostrel.Rules.Catalogue;

/// <summary>The order of ships in lists: by nation, grade, class, and those for diamonds first.</summary>
public sealed class ShipOrder : IComparer<ShipProto>
{
    private static readonly string[] s_classes = ["destroyer", "cruiser", "submarine"];

    public static ShipOrder Instance { get; } = new();

    public int Compare(ShipProto? x, ShipProto? y) => KeyOf(x!).CompareTo(KeyOf(y!));

    /// <summary>Battleships and carriers come before the classes that have a place.</summary>
    private static (long Nation, long Stars, int Class, int Price) KeyOf(ShipProto ship) =>
        (ship.FamilyNationId, ship.Stars, Array.IndexOf(s_classes, ship.ShipType), ship.CanBuyByDiamond ? 0 : 1);
}
