/*
 * Lays out the campaign cards with one of them wide, and raises Chosen when the player enters a
 * campaign. OnStarted builds the cards, and Widen shares out the width, on a click or when OnFrame
 * sees that the window's width has changed. The _wide card and the _laidWidth it was laid out for
 * are set together there.
 */
using Keel;
using Ostrel.Client.Modes;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The campaigns' cards side by side. One is wide, at first that of the campaign that the player is at.</summary>
public sealed class SelectMapPanel : Component
{
    private const float NarrowestCard = 560,
        WideRatio = 1.9f;

    public Node Tabs = null!;
    public Template Campaign = null!;

    private List<SelectMapItem> _cards = [];
    private SelectMapItem? _wide;
    private float _laidWidth;

    public Signal<CampaignData_t> Chosen { get; } = new();

    protected override void OnStarted()
    {
        _cards = Tabs.FillRows(Campaign, PVEManager.Tables.Campaigns, Fill).ConvertAll(card => card.Need<SelectMapItem>());
        // If no campaign has been reached, no card is wide, and OnFrame does no layout until a
        // card is clicked.
        if (PVEManager.CampaignReached is { } reached)
            Widen(_cards.Find(card => card.Campaign == reached)!);
    }

    protected override void OnFrame()
    {
        if (_wide is not null && _laidWidth != Node.Need<Widget>().Width)
            Widen(_wide);
    }

    private void Fill(Node row, CampaignData_t campaign)
    {
        SelectMapItem card = row.Need<SelectMapItem>();
        card.SetData(campaign);
        card.Choose.Clicked.Add(() => Chosen.Raise(campaign));
        row.Need<Button>().Clicked.Add(() => OnCardClicked(card));
    }

    /// <summary>
    /// The first click on an open card widens it, and a click on the wide card enters its campaign.
    /// </summary>
    private void OnCardClicked(SelectMapItem card)
    {
        if (!card.isUnlock)
            GameUtil.Infor("PVEBattleLocked");
        else if (card == _wide)
            Chosen.Raise(card.Campaign);
        else
            Widen(card);
    }

    /// <summary>The cards fill the window, and scroll when they would get too narrow for that.</summary>
    private void Widen(SelectMapItem card)
    {
        (_wide, _laidWidth) = (card, Node.Need<Widget>().Width);
        Table table = Tabs.Need<Table>();
        // What is left for the cards after the padding on both sides and the gaps between them.
        // With a width of 3000, a padding of 20, a gap of 10 and 4 cards it is 2930.
        float room = _laidWidth - (2 * table.Padding.X) - ((_cards.Count - 1) * table.Gap.X);
        // The wide card counts as 1.9 narrow ones: 2930 / 4.9 gives 597 for a narrow card and
        // about 1134 for the wide one. A room of 1930 would give 393, so 560 holds and the row is
        // wider than the window.
        float narrow = Math.Max(NarrowestCard, MathF.Floor(room / (_cards.Count - 1 + WideRatio)));
        _cards.ForEach(other => other.SetWide(other == card, other == card ? narrow * WideRatio : narrow));
        // Waits until the cards have grown, because their places shift until then.
        Schedule(ScrollToWide, after: ModeCard.GrowSeconds);
    }

    private void ScrollToWide() => Node.Need<ScrollView>().Show(_wide!.Node);
}
