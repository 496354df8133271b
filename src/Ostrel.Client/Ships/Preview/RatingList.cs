/*
 * Show rebuilds the list from the ratings of a ship type, one bar for each. Where one of her
 * default components belongs to the rating, a folded detail node is made after the bar, and the
 * bar's button opens and closes it. Line words the rows of such a detail, and OnLateFrame keeps
 * fitting the box to the list, so unfolding needs no resizing of its own.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The ratings of a ship as she is delivered. Pressing one unfolds the values of the component behind it.</summary>
public sealed class RatingList : Component
{
    public Template Bar = null!,
        Detail = null!,
        Row = null!;
    public ScrollView View = null!;
    public Node List = null!;

    /// <summary>The panel around the list. It ends with the list, unless that needs more than <see cref="Room"/>.</summary>
    public Widget Box = null!,
        Room = null!;

    public void Show(ShipProto type)
    {
        List.DestroyChildren();
        Dictionary<string, double> values = type.GetInitalProperties().ToDictionary();
        foreach (ShipRating rating in ShipRating.OfNewShip(type))
        {
            Node bar = Bar.Spawn(List);
            bar.Name = rating.Attribute.ToString();
            bar.GetBelow<ShipSynthesizedAttributeBar>()!.Show(rating);
            // The link is by name alone: the attribute's enum name must equal the component's
            // SubFamilie key. Without a match the bar gets no arrow and no detail.
            Item? component = type.DefualtEquipItemList.Find(item => item.SubFamilie.KeyName == bar.Name);
            Sprite arrow = bar.Child("Arrow")!.Need<Sprite>();
            arrow.Node.Active = component is not null;
            if (component is null)
                continue;
            Node detail = MakeDetail(component, values);
            // The negated state is worked out once and given to both, so arrow and detail stay in
            // step.
            bar.Need<Button>().Clicked.Add(() => detail.Active = arrow.FlipY = !detail.Active);
        }
        View.Reset();
    }

    /// <summary>
    /// Box less this widget is the frame around the list. With a box of 500, a widget of 400 and a
    /// list of 250 the box becomes 350, or Room's height if that is less.
    /// </summary>
    protected override void OnLateFrame() =>
        Box.Height = MathF.Min(Room.Height, Box.Height - Node.Need<Widget>().Height + List.Need<Widget>().Height);

    private static (string Name, string Value) Line(ComponentProperty property, Dictionary<string, double> values)
    {
        // Anti-air damage is worked out from the whole ship's values, and its caption and figure
        // replace the property's own name, unit and value.
        if (AntiAir.PerSecond(property.KeyName, values) is var (caption, damage))
            return (Localized.Text(caption), $"{damage}");
        string unit = string.IsNullOrWhiteSpace(property.Property.Unit) ? "" : $" ({Localized.Text(property.Property.Unit)})";
        // The percent sign in the format multiplies by 100, so a share of 0.125 reads 12.5%.
        return (property.Property.Name + unit, property.Value.ToString(IsShare(property.KeyName) ? "0.##%" : Format(property.Value)));

        static bool IsShare(string key) =>
            key.Contains("probability") || key.EndsWith("_ratio") || key.EndsWith("_per_second") || key is "hide_rate" or "silence_rate";

        // Below 100 up to two decimals are kept, so 12.346 reads 12.35; larger values are rounded
        // to whole numbers with group separators.
        static string Format(double value) => value < 100 ? "0.##" : "#,0";
    }

    private Node MakeDetail(Item component, Dictionary<string, double> values)
    {
        Node detail = Detail.Spawn(List);
        detail.Active = false;
        detail.Child("Component")!.Need<Label>().Key = component.NameKey;
        // Properties that are flagged as hidden, or whose value is zero or negative, get no row.
        foreach (ComponentProperty property in component.ComponentProperties.Values.Where(told => told is { Property.Hide: 0, Value: > 0 }))
        {
            Node row = Row.Spawn(detail);
            (row.Child("Name")!.Need<Label>().Text, row.Child("Value")!.Need<Label>().Text) = Line(property, values);
        }
        return detail;
    }
}
