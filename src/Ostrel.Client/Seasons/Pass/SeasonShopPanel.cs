/*
 * Fills the grid with a card for each pass in SeasonPassStatus.Shown, when the panel is shown and
 * again when the player's data change. A card opens its pass through OpenSeasonTicketPanel, which
 * hands on the item's id.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Seasons;

/// <summary>Offers the season passes, a card each. It covers the top bar.</summary>
public sealed class SeasonShopPanel : Component
{
    public Node TicketItemGrid = null!,
        Nothing = null!;
    public Template TicketItem = null!;

    public static void OpenSeasonTicketPanel(SeasonPassProto pass) =>
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SeasonTicketPanel, isBack: true, pass.SeasonPassItemID);

    protected override void OnCreated() => this.Observe(PlayerTopics.InfoChanged, SetUI);

    protected override void OnShown() => SetUI();

    private void SetUI()
    {
        // The observer lives from creation on, so a change can arrive while the panel is hidden.
        // It is skipped then, as OnShown fills the grid anyway.
        if (IsShown)
            TicketItemGrid.FillRows(
                TicketItem,
                SeasonPassStatus.Shown,
                static (card, pass) => card.Need<SeasonTicketShopItem>().SetUI(pass),
                Nothing
            );
    }

    private void ClosePanel() => MainUISwitchContrller.Instance.Back();
}
