using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>One paint scheme in the list, or the plain paint: its picture and name, and its price or how many the player has.</summary>
public sealed class PatternItemIcon : Component
{
    public PatternIcon Icon = null!;
    public Label Name = null!,
        Count = null!;
    public PriceLabel Price = null!;
    public Node EequiSprite = null!,
        SelectedFrame = null!;

    /// <summary>Null for the plain paint.</summary>
    public Pattern? Pattern { get; set; }

    public void Show(Pattern? focused, long wornId)
    {
        Icon.Show(Pattern);
        Name.Key = Pattern?.PatternName ?? "LocalizeString220";
        SelectedFrame.Active = Pattern == focused;
        EequiSprite.Active = (Pattern?.Id ?? 0) == wornId;
        long held = Pattern is null ? 0 : Pattern.GetPatternCountOnItsShip(Pattern.Id);
        bool isLacking = Pattern is not null && held == 0 && !EequiSprite.Active;
        Price.Node.Active = isLacking && Pattern!.BuyLimit != 0;
        if (Price.Node.Active)
            Price.SetPrice(Pattern!.Currency, Pattern!.PriceValue);
        Count.Text =
            held > 0 ? $"×{held}"
            : EequiSprite.Active ? Localized.Text("PatternEquiped")
            : Pattern is null ? Localized.Text("gear_free")
            : isLacking && !Price.Node.Active ? Localized.Text("LocalizeString311")
            : "";
    }
}
