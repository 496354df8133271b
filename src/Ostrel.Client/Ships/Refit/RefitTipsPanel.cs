/*
 * Asks the player to confirm a step of the refit menu and lists what it costs or, for a sale, what
 * it brings. BombBoxPrompt fills the whole panel from the choice and its offer and keeps the
 * callback, which OnConfirm runs once the player agrees.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The last question before a research, a purchase or a sale, with all that it takes or brings.</summary>
public sealed class RefitTipsPanel : Component
{
    private Action? _confirm;

    public Label TitleLabel = null!,
        Label = null!,
        Losses = null!;
    public Sprite ShipPicture = null!,
        ComponentPicture = null!;
    public Template Line = null!;
    public Node Lines = null!,
        ConfirmButton = null!,
        SellButton = null!;

    public void BombBoxPrompt(RefitChoice choice, RefitOffer offer, Action confirm)
    {
        ShipProto type = choice.Ship;
        // A sale swaps the confirm button for the sell button and adds the text on its
        // consequences.
        bool isSale = offer.Step is RefitStep.Sell;
        _confirm = confirm;
        string name = choice.Component is { } component ? Localized.Text(component.NameKey) : type.Name;
        (TitleLabel.Key, Label.Text) = offer.Step switch
        {
            RefitStep.Buy => ("ShipAttributePanelLabel7", Localized.Text("preview_buy", name)),
            RefitStep.Sell => ("ShipAttributePanelLabel4", Localized.Text("refit_ask_sell", name)),
            _ => ("ResearchTechnology", Localized.Text("refit_ask_research", name)),
        };
        (ShipPicture.Node.Active, ComponentPicture.Node.Active) = (choice.Component is null, choice.Component is not null);
        GameUtil.SetShipIcon(ShipPicture, type.KeyName);
        ComponentPicture.Name = choice.Component?.Icon ?? "";
        (Losses.Node.Active, SellButton.Active, ConfirmButton.Active) = (isSale, isSale, !isSale);
        Losses.Text = isSale ? ShipSale.Consequences(type) : "";

        // The paying ship's own experience goes first and battle experience covers the rest: for a
        // price of 1000 and a ship with 700, the lines show 700 and 300. Without a payer all of it
        // falls to battle experience.
        long own = Math.Min(offer.Experience, offer.Payer?.Experience ?? 0);
        AddLine("Experience", "ShipExperience", own);
        AddLine("item_battle_experience", "battleExperience", offer.Experience - own);
        // In a sale the same list holds the proceeds, so its lines share one caption.
        foreach (RefitCost cost in offer.Costs)
            AddLine(isSale ? "refit_sale_brings" : cost.Currency.NameKey, cost.Currency.Icon, cost.Amount);
    }

    private void AddLine([NameOf("text")] string text, [NameOf("sprite")] string icon, long amount)
    {
        // An amount of zero gets no line, so a part that isn't needed stays out of the list.
        if (amount == 0)
            return;
        Node line = Line.Spawn(Lines);
        line.Part<Label>("Text").Key = text;
        line.Part<Sprite>("Icon").Name = icon;
        line.Part<Label>("Amount").Text = GameUtil.ConvertToString(amount);
    }

    private void OnConfirm()
    {
        // The panel is destroyed before the callback runs, so the callback must not count on it.
        Node.Destroy();
        _confirm?.Invoke();
    }
}
