/*
 * Fills the heading for one sailor: his card, his name in the colour of his quality, his job and
 * rank, and a line of facts.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Who a page or a dialog is about.</summary>
public sealed class SailorHead : Component
{
    public SailorItem Card = null!;
    public Label Name = null!,
        Job = null!,
        Origin = null!;
    public Sprite Rank = null!;

    public void Show(PlayerSailor sailor)
    {
        Card.SetData(sailor);
        Name.Text = sailor.Name();
        Name.Color = CrewTexts.ColorOf(sailor.Quality());
        Job.Text = sailor.Job().Name();
        Rank.Name = $"MilitaryRank_{sailor.Job().Quality - 1}";
        string[] facts = [Localized.Text($"sqilorQuality{sailor.Quality()}"), CrewTexts.Nation(sailor.Nation), Lease(sailor)];
        // Empty facts are dropped, so a sailor without a lease leaves no dangling dot.
        Origin.Text = string.Join(" · ", facts.Where(fact => fact.Length > 0));
    }

    /// <summary>
    /// Empty for a sailor who is not rented, the bare tag for one still on offer, and the tag with
    /// his lease for one already rented.
    /// </summary>
    private static string Lease(PlayerSailor sailor) =>
        !sailor.SeasonPassExclusive ? ""
        : sailor.IsOffered ? Localized.Text("RentTag")
        : Localized.Text("ui_label_value", Localized.Text("RentTag"), CrewTexts.Lease(sailor, hardMode: true));
}
