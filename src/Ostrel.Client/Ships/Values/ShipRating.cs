using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using static Ostrel.Rules.Ships.SynthesizedAttributeName;
using Values = System.Collections.Generic.IReadOnlyDictionary<string, double>;

namespace Ostrel.Client.Ships;

/// <summary>How good a ship is at one thing.</summary>
/// <param name="Caption">The key of its name.</param>
/// <param name="Best">What the best of all ships reaches with components alone. Crew and gear count up to there, too.</param>
/// <param name="Base">What the ship's components give.</param>
/// <param name="Value">The same with skin, accessories and crew.</param>
/// <param name="Reach">What she can come to by research; 0 where that is not told.</param>
/// <param name="Change">What a compared component or ship would add.</param>
public readonly record struct ShipRating(
    SynthesizedAttributeName Attribute,
    string Caption,
    double Best,
    double Base,
    double Value,
    double Reach = 0,
    double Change = 0
)
{
    private static GameDataManager Tables => GameDataManager.ShareManager;

    /// <summary>A few ratings that sum up the whole ship: all her weapons count as one, and so do all her planes.</summary>
    /// <param name="ship">Null for the ship as she is when new.</param>
    public static List<ShipRating> Summary(ShipProto type, PlayerShip? ship)
    {
        Values plain = (ship is null ? type.GetInitalProperties() : UserData.GetPlayerBaseShipProperties(type, ship)).ToDictionary();
        Values whole = ship is null ? plain : UserData.GetShipPropToDisplayShipInfo(ship).ToDictionary();
        var ratings = new List<ShipRating>();
        var weapons = new ShipRating(weapon, nameof(weapon), 0, 0, 0);
        foreach (SynthesizedAttributeName attribute in ShipPropertyShowConfig.GetShipSynthesizedAttributeNames(type.ShipType))
        {
            ShipRating rating = Of(attribute, plain, whole);
            if (attribute is gun or vice_gun or torpedo or depth_charge or mine)
                weapons = rating.Value > 0 ? weapons.With(rating) : weapons;
            else if (attribute is not (fighter_airplane or bomber_airplane or torpedo_airplane))
                ratings.Add(
                    attribute switch
                    {
                        weapon => weapons,
                        airplane_controller => rating.With(Of(torpedo_airplane, plain, whole)).With(Of(bomber_airplane, plain, whole)) with
                        {
                            Caption = "Airplane",
                        },
                        _ => rating,
                    }
                );
        }
        return ratings.FindAll(IsTold);
    }

    /// <summary>A rating for every kind of component, with how far research takes it.</summary>
    /// <param name="plain">The ship's properties from her components alone.</param>
    /// <param name="whole">The same with all bonuses.</param>
    public static List<ShipRating> ByComponent(ShipProto type, Values plain, Values whole) =>
        [
            .. KindsOf(type)
                .Select(attribute => Of(attribute, plain, whole) with { Reach = Tables.GetShipMaxCapacity(attribute, type.ShipProtoId) })
                .Where(IsTold),
        ];

    /// <summary>
    /// The ratings of a ship and how another ship, or the same with another component, differs. What only one of them has is a gain or a
    /// loss.
    /// </summary>
    public static List<ShipRating> Compare(ShipProto type, Values values, ShipProto other, Values otherValues) =>
        [
            .. KindsOf(type)
                .Union(KindsOf(other))
                .Select(attribute => (Own: Of(attribute, values, values), Theirs: Of(attribute, otherValues, otherValues)))
                .Where(static pair => IsTold(pair.Own) || IsTold(pair.Theirs))
                .Select(static pair => pair.Own with { Change = pair.Theirs.Value - pair.Own.Value }),
        ];

    /// <summary>Each weapon has a rating of its own here, so the one for all of them is left out.</summary>
    private static IEnumerable<SynthesizedAttributeName> KindsOf(ShipProto type) =>
        ShipPropertyShowConfig.GetShipSynthesizedAttributeNames(type.ShipType).Where(attribute => attribute != weapon);

    private static bool IsTold(ShipRating rating) => rating is { Best: > 0, Value: > 0 };

    private static ShipRating Of(SynthesizedAttributeName attribute, Values plain, Values whole)
    {
        double best = Tables.GetAllShipMaxCapacity(attribute);
        return new ShipRating(attribute, attribute == anti_gun ? "anti_air" : attribute.ToString(), best, Rate(plain), Rate(whole));

        double Rate(Values values) =>
            attribute == anti_gun && !AntiAir.HasGuns(values) ? 0 : Math.Min(best, Tables.GetShipCapacity(attribute, values));
    }

    private ShipRating With(ShipRating other) =>
        this with
        {
            Best = Best + other.Best,
            Base = Base + other.Base,
            Value = Value + other.Value,
        };
}
