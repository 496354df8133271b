using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>What the player has of skins.</summary>
public static class PatternStock
{
    extension(Pattern)
    {
        /// <summary>Those in store and those on the ship that the skin is made for; one that never wears off counts once.</summary>
        public static long GetPatternCountOnItsShip(long patternId)
        {
            UserData player = UserData.Instance;
            long worn =
                player
                    .GetShipByProto(ItemManager.PatternDictionary[patternId].ExclusiveShipId)
                    ?.ConsumeItems.Find(item => item.ConsumeId == patternId)
                    ?.Count
                ?? 0;
            return (worn == -1 ? 1 : worn) + player.GetItem(patternId);
        }
    }
}
