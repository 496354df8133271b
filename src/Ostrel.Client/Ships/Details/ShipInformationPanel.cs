/*
 * Draws the property sheet of the ship in the hub, anew whenever the menu is shown or that ship
 * changes. Draw gets her values twice, as displayed in full and from her base, and passes both on,
 * since only the pair shows what was added. The order of the ratings is also that of the boxes,
 * and the selected tab decides which lines a box gets.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Values = System.Collections.Generic.IReadOnlyDictionary<string, double>;

namespace Ostrel.Client.Ships;

/// <summary>
/// The menu with all values of the hub's current ship as she goes into battle. What crew, gear and paint add is marked. Its
/// first tab has the most telling values, its second all those of each component.
/// </summary>
public sealed class ShipInformationPanel : Component
{
    private const string GunRange = "gun_max_range";

    public ShipTitle Title = null!;
    public Sprite ShipSprite = null!;
    public Label ShipCapacityLabel = null!,
        ShipDetiaLabel = null!;
    public RatingList Ratings = null!;
    public TabRow Tabs = null!;
    public PropertyBoxes Boxes = null!;

    protected override void OnShown() => Draw();

    /// <summary>
    /// MainSceneData broadcasts this by its name as a string, so renaming the method would cut the
    /// link without a compile error.
    /// </summary>
    private void OnShipChange() => Draw();

    private void Draw()
    {
        if (MainSceneData.Instance.CurrentShip is not { } type)
            return;
        // A type that the player doesn't own is shown as a ship with her initial components.
        PlayerShip ship =
            new ShipProgress(type).Ship ?? new PlayerShip { PiShipId = type.ShipProtoId, Components = type.GetInitialComponents() };
        ShipProperties properties = UserData.GetShipPropToDisplayShipInfo(ship);
        double theoreticalRange = UserData.TheoreticalRange;
        Values whole = properties.ToDictionary(),
            plain = UserData.GetShipBasePropertyNameDict(type, ship);
        // A ship without a gun range has nothing to cap and gives false.
        bool isRangeCapped = whole.TryGetValue(GunRange, out double range) && range < theoreticalRange;

        Title.Show(type, ship);
        GameUtil.SetShipIcon(ShipSprite, type.KeyName);
        ShipDetiaLabel.Text = Localized.Text(type.DetailKey).Trim();
        ShipCapacityLabel.Text = GameUtil.ConvertToString((long)Math.Round(GameDataManager.ShareManager.GetShipCapacity(properties)));
        List<ShipRating> ratings = ShipRating.ByComponent(type, plain, whole);
        Ratings.Show(ratings, [], whole);

        List<Item> fitted = ShipComponents.Fitted(type, ship);
        var boxes = new List<(Item, List<PropertyLine>)>();
        foreach (ShipRating rating in ratings)
        {
            // A rating for which no fitted component has the same key name gets no box.
            if (fitted.Find(item => item.SubFamilie.KeyName == rating.Attribute.ToString()) is not { } component)
                continue;
            IReadOnlyList<string> keys = Tabs.Current == 0 ? ShipPropertyShowConfig.PropertiesInInformationPanel(rating.Attribute) : [];
            // The first tab drops values that are missing or not above zero; the second takes all
            // the lines that the component yields.
            List<PropertyLine> lines =
                Tabs.Current == 0
                    ? [.. keys.Where(key => whole.GetValueOrDefault(key) > 0).Select(key => PropertyLine.Of(key, whole, plain))]
                    : [.. PropertyLine.Of(component, whole, plain)];
            // Added before the lines are counted, so this line alone is enough to give the
            // component a box.
            if (isRangeCapped && component.ComponentProperties.ContainsKey(GunRange))
                lines.Add(new PropertyLine(Localized.Text("理论最大射程(公里)"), PropertyLine.Format(GunRange, theoreticalRange)));
            if (lines.Count > 0)
                boxes.Add((component, lines));
        }
        Boxes.Show(boxes);
    }
}
