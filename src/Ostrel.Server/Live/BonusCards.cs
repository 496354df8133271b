/*
 * Turns card items into timed effects kept in the player's PlayerItemEffects. Use takes one card
 * and writes its expiry there; RunningFor reads the same list, drops effects whose time is past
 * and maps the rest back to cards through the catalogue. An item that is gone from the catalogue
 * or is no bonus card is refused by Use and skipped by RunningFor.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Items;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerItemEffects), "PlayerItemEffects")]

namespace Ostrel.Server.Live;

/// <summary>The cards with which players raise what battles pay them.</summary>
public sealed class BonusCards(GameWorld world)
{
    private ItemCatalogue Catalogue => world.Tables.Catalogue;

    /// <summary>Those that work now.</summary>
    public IEnumerable<BonusCard> RunningFor(Player player) =>
        player
            .Get<PlayerItemEffects>()
            .ItemEffects.Where(effect => effect.ExpiredAt > world.Clock.UnixNow)
            .Select(effect => BonusCard.Of(Catalogue.Items.GetValueOrDefault(effect.ItemId)))
            .OfType<BonusCard>();

    /// <summary>Uses a card up. Its days follow those that are left of an equal one.</summary>
    public UsePrivilegeCardResponse Use(Player player, long itemId)
    {
        if (BonusCard.Of(Catalogue.Items.GetValueOrDefault(itemId)) is not { } card)
            throw new Refusal(Constants.InvalidInputParameter);
        player.Items.Take(itemId, 1, ItemChangedReason.ReasonUseItem);
        PlayerItemEffect effect = player
            .Get<PlayerItemEffects>()
            .ItemEffects.FindOrAdd(known => known.ItemId == itemId, () => new PlayerItemEffect { Id = itemId, ItemId = itemId });
        // An expired effect counts from now: with 3 days left a 7-day card gives 10, with none
        // left 7.
        effect.ExpiredAt = Math.Max(effect.ExpiredAt, world.Clock.UnixNow) + (card.Days * Constants.DayMilliSeconds);
        return new UsePrivilegeCardResponse { Success = true, ItemEffect = effect };
    }
}
