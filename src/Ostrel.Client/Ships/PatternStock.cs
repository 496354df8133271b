using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>What the player has of skins.</summary>
public static class PatternStock
{
    extension(Pattern skin)
    {
        /// <summary>The key name of what it costs.</summary>
        public string Currency => ItemManager.GetItemProto(skin.Priceid)?.KeyName ?? "point";

        /// <summary>How long the player can wear it, or could if he bought it.</summary>
        public string Life =>
            !skin.WearsOff ? Localized.Text("paint_forever")
            : UserData.Instance.PlayerItems?.Items.Find(item => item.Id == skin.Id) is { Value: > 0 } held
                ? Localized.Text("paint_left", (held.Value * Pattern.BattlesPerCoat) - Pattern.BattlesWorn(held))
            : Localized.Text("paint_lasts", Pattern.BattlesPerCoat);

        /// <summary>What it changes of a ship, in markup.</summary>
        public string DescribeChanges(string separator) =>
            string.Join(
                separator,
                skin.Modifiers.Select(change =>
                {
                    // This one property is a share already, so its plain amounts are shares too.
                    bool isShare =
                        change.Type != "numerical"
                        || change.ShipPropertyId == Orvanta.Common.Battle.ShipPropertyId.TorpedoReductionDamageRatio;
                    float percent = MathF.Round((float)change.Value * (isShare ? 100 : 1));
                    return $"{ItemManager.ShipPropertyDictionary[change.ShipPropertyId].Name} [00FF51FF]{percent:+0;-0;0}%[-]";
                })
            );
    }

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
