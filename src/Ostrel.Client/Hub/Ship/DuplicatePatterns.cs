/*
 * From the time the hub is ready, each item change is checked for surplus copies of a
 * ship-exclusive skin, which the server is asked to recycle before the player is shown what came
 * back.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>Of a skin that only one ship can wear the player needs one: further ones are exchanged for other items as they come.</summary>
public sealed class DuplicatePatterns : HubPart
{
    private const string Exchanged = "获得重复涂装，已转化为其他物品";

    public override void OnHubReady() =>
        this.Observe(PlayerTopics.ItemChanged, static news => OnPlayerItemNumChanged((long)news[0]!, (long)news[1]!));

    private static void OnPlayerItemNumChanged(long itemid, long changNum)
    {
        Pattern? skin = ItemManager.PatternDictionary.GetValueOrDefault(itemid);
        // The pattern also fails on null, so items that are no skins end here.
        if (skin is not { Type: DecorationType.ExclusiveDecoration, ExclusiveShipId: > 0 })
            return;
        // Capped by the change and by the count less one, so one copy stays: a change of 2 with a
        // count of 3 gives 2, a first copy gives 0.
        long spare = Math.Min(changNum, Pattern.GetPatternCountOnItsShip(itemid) - 1);
        if (spare < 1)
            return;
        Log.Default.Info($"request server recycle pattern{itemid},count={spare}");
        Commands.Player.RecycleDecorations.Ask(
            new RecycleDecorationRequest
            {
                DecorationId = itemid,
                ShipId = skin.ExclusiveShipId,
                RecycleCount = spare,
            },
            reply => GameUtil.Alarm(Exchanged, () => GameUtil.ShowItemsPanel(reply.ChangedItems?.Items ?? [], Exchanged), noCloseBg: true)
        );
    }
}
