using Keel;
using Ostrel.Rules.Items;

namespace Ostrel.Client.Live;

/// <summary>All cards: those that pay day by day, and those that raise what battles pay.</summary>
public sealed class CardsPage : ActivityPage
{
    public Node Cards = null!,
        Bonuses = null!;
    public Template Card = null!,
        Bonus = null!;

    protected override void Fill()
    {
        Cards.FillRows(Card, Activities, static (row, activity) => row.Need<MonthCard>().Show(activity));
        Bonuses.FillRows(Bonus, BonusCard.All(GameTables.Catalogue), static (row, card) => row.Need<BonusCardView>().Show(card));
        OwnPreferences.NoteSeenToday("DailyMonthCard");
        TipsManager.Instance.RefreshMonthCardTips();
    }
}
