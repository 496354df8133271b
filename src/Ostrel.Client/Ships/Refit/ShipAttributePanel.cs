/*
 * Describes the current choice of the refit menu and shows how it alters the ship's ratings. Show
 * writes the title and the detail, then has ShowRatings compare two sets of values, and last
 * passes the choice on to the action area.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Values = System.Collections.Generic.IReadOnlyDictionary<string, double>;

namespace Ostrel.Client.Ships;

/// <summary>The refit menu's right side: the ship's ratings, what the chosen component or ship changes, and what can be done.</summary>
public sealed class ShipAttributePanel : Component
{
    public Label TitleLabel = null!,
        DetailLabel = null!;
    public RatingList Ratings = null!;
    public RefitActionArea ActionArea = null!;

    public void Show(RefitChoice choice)
    {
        (TitleLabel.Text, DetailLabel.Text) = choice switch
        {
            { Component: { } component } => (Localized.Text(component.NameKey), Localized.Text(component.Detail)),
            { OtherShip: { } other } => (other.Name, Localized.Text("refit_compared", choice.Ship.Name)),
            { Skin: { } skin } => (Localized.Text(skin.PatternName), skin.DescribeChanges("\n")),
            _ => (choice.Ship.Name, Localized.Text(choice.Ship.DetailKey)),
        };
        ShowRatings(choice);
        ActionArea.Show(choice);
    }

    private void ShowRatings(RefitChoice choice)
    {
        ShipProto type = choice.Ship;
        PlayerShip? record = UserData.Instance.GetResearchedPlayerShip(type.ShipProtoId);
        // The baseline: the ship with what is fitted now, or as delivered if the player has no
        // record of her.
        Values values = UserData.GetShipBasePropertyNameDict(type, record);
        if (choice.OtherShip is { } other)
        {
            // May be null for a ship not yet researched; Fitted then lists her standard
            // components.
            PlayerShip? theirs = UserData.Instance.GetResearchedPlayerShip(other.ShipProtoId);
            Values compared = UserData.GetShipBasePropertyNameDict(other, theirs);
            Ratings.Show(ShipRating.Compare(type, values, other, compared), ShipComponents.Fitted(other, theirs), compared, values);
        }
        else if (choice.Component is { } component)
        {
            // The extra list puts the chosen component into the calculation without touching the
            // player's record.
            Values compared = UserData.GetShipBasePropertyNameDict(type, record, [component]);
            // The chosen component leads the list, and the one fitted in its place stays in it.
            Ratings.Show(
                ShipRating.Compare(type, values, type, compared),
                [component, .. ShipComponents.Fitted(type, record)],
                compared,
                values,
                component
            );
        }
        else
        {
            // Skins end up here too, as does the bare ship: the baseline is passed for both sides,
            // so no difference shows.
            Ratings.Show(ShipRating.ByComponent(type, values, values), ShipComponents.Fitted(type, record), values);
        }
    }
}
