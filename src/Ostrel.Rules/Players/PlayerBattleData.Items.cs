namespace Orvanta.Common.Battle;

/// <summary>The use of battle items.</summary>
public sealed partial class PlayerBattleData
{
    /// <param name="error">Why not: a code that is also the key of the text shown.</param>
    public bool CanUseItem(PlayerItemInfo item, DateTime usedAt, out string error)
    {
        foreach (Battle.BattleEffect effect in item.Item.Effects)
        {
            error = effect.Effect?.Type switch
            {
                BuffType.BuffType001 when !ShipData.HasDebuff(effect.EffectParams.S) => Constants.ConsumeDebuffNotExist,
                BuffType.BuffType005 when ShipData.Durability >= ShipData.MaxDurability => Constants.NotAddBlood,
                BuffType.BuffType006 when ShipData.OxygenIsFull => Constants.NotAddOxygen,
                _ => "",
            };
            if (error.Length > 0)
                return false;
        }
        return item.CanUse(usedAt, out error);
    }

    /// <returns>What changed on the ship, in a record that the next change reuses; null with an error.</returns>
    public ShipChangedInfo? UseItem(long itemId, out string error)
    {
        if (ItemData.GetPlayerItem(itemId) is not { } item)
        {
            error = Constants.ConsumeInvalidItemId;
            return null;
        }
        DateTime usedAt = Rules.Now;
        if (!CanUseItem(item, usedAt, out error))
            return null;
        ClearChangeShipData();
        var hook = new BuffHook(this, null, HandlingType.HandlingAtker, null);
        foreach (Battle.BattleEffect effect in item.Item.Effects)
        {
            if (effect.Run(hook) is { } change)
                MergeShipInfo(ChangeShipData, change, clear: false);
        }
        item.Use(usedAt);
        return ChangeShipData;
    }
}
