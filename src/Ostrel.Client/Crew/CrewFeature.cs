/*
 * Ties the crew to the rest of the client by observing topics from OnCreated on. Changes of
 * sailors, activities or sailor info refresh the red dot, whose condition looks at the first
 * sailor of the player's ship and is off without one. Tell answers for items that are sailors, and
 * a ship being shown leads to OfferCrew.
 */
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>Keeps the crew's red dot current, and offers a crew for each new ship.</summary>
public sealed class CrewFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [
            new(
                TipsManager.REFRESH_SAILOR,
                MainUIMenu.SailorPanel,
                () => SailorManager.Instance.GetPlayerShipFirstSailor() is { } sailor && SailorManager.Instance.CheckSailorRedDot(sailor)
            ),
        ];

    public override bool Tell(Item item)
    {
        // Career records are keyed by the distance from FirstSailor, so item FirstSailor + 3 looks
        // up record 3. An id without a record, or a book, is declined with false.
        if (
            SailorManager.Careers.Records.GetValueOrDefault((int)(item.Id - FixedItemIds.FirstSailor))?.ToSailor()
            is not { IsBook: false } sailor
        )
            return false;
        SailorTips.ShowSailorInfoTips(sailor);
        return true;
    }

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.SailorsChanged, RefreshDot);
        // A new day allows more lessons, and events change their prices.
        this.Observe(PlayerTopics.ActivitiesChanged, RefreshDot);
        this.Observe(SailorManager.SailorInfoChangeNotify, RefreshDot);
        this.Observe(ShowItemsFormBoxControl.ShipShown, args => OfferCrew((long)args[0]!));
    }

    private static void RefreshDot() => TipsManager.Instance.RefreshSailorTips();

    private static void OfferCrew(long shipProtoId)
    {
        // Without the main scene nothing is queued, and the offer is not kept for later.
        if (MainUISwitchContrller.Instance.IsMainSceneExist)
            PromptQueue.OfScene().Add(() => SailorManager.Instance.CheckSailorInherit(GameTables.Catalogue.ShipsById[shipProtoId]));
    }
}
