namespace Ostrel.Content.Tables.Ships;

/// <summary>A kind of component: its sub-family key, its place in component ids and how many versions a ship of a grade has.</summary>
public sealed record Component(string Name, int Code, bool HasRefit)
{
    private const int FirstGradeWithThirdVersion = 6;

    public static IReadOnlyDictionary<string, Component> All { get; } =
        new Component[]
        {
            new("motor", 1, true),
            new("body", 2, true),
            new("detect", 3, false),
            new("gun", 4, true),
            new("torpedo", 5, true),
            new("vice_gun", 6, false),
            new("depth_charge", 7, false),
            new("mine", 8, false),
            new("anti_gun", 9, false),
            new("airplane_controller", 10, false),
            new("torpedo_airplane", 11, true),
            new("bomber_airplane", 12, true),
            new("fighter_airplane", 13, false),
        }.ToDictionary(c => c.Name);

    /// <summary>The item id: ship, kind and version, so that models and guides can tell them.</summary>
    public long IdOn(Ship ship, int version) => (ship.Id * 1000L) + (Code * 10) + version;

    /// <remarks>A submarine never fires her deck gun, so there is no better one to pay for.</remarks>
    public int VersionsOn(Ship ship) =>
        !HasRefit || (Name == "gun" && ship.Class.Name == "submarine") ? 1
        : Name is "gun" or "body" && ship.Grade.Grade >= FirstGradeWithThirdVersion ? 3
        : 2;

    public bool FitsOn(Ship ship) =>
        Name switch
        {
            "gun" => ship.Turrets.Length > 0,
            "torpedo" => ship.Tubes.Length > 0,
            "vice_gun" => ship.SecondaryMounts > 0,
            _ => true,
        };
}
