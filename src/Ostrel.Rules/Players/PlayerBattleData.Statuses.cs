namespace Orvanta.Common.Battle;

/// <summary>The periodic work of the ship's statuses.</summary>
public sealed partial class PlayerBattleData
{
    /// <summary>Lets every status act that is due and ends those whose time is over.</summary>
    /// <param name="harmfulStatus">Is emptied, then takes the entries that changed the durability.</param>
    /// <returns>What changed, in a record that the next call reuses; null when nothing did.</returns>
    public ShipChangedInfo? ProcessShipBuffs(List<BuffStatusInfo> harmfulStatus)
    {
        harmfulStatus.Clear();
        if (IsSinkingKnown)
            return null;
        long now = Rules.UnixNow;
        bool changed = false;
        foreach (BuffStatus kind in ShipData.CurrentKinds)
        {
            if (!ShipData.HitShipBuffDict.TryGetValue(kind, out List<BuffStatusInfo>? entries) || entries.Count == 0)
                continue;
            if (BuffManager.GetBuffConfig(kind) is not { } config)
            {
                Rules.ReportUnknown(kind);
                continue;
            }
            for (int i = entries.Count - 1; i >= 0; i--)
            {
                BuffStatusInfo entry = entries[i];
                ShipChangedInfo? change = Act(entry, config, now);
                if (entry.Damage > 0)
                    harmfulStatus.Add(entry);
                if (change is null)
                    continue;
                entries.RemoveAt(i);
                MergeShipInfo(ChangeShipData, change, clear: !changed);
                changed = true;
                if (change.Sunk)
                    break;
            }
            // A repair that is due at the same moment would raise the wreck, and a flooding would claim her.
            if (changed && ChangeShipData.Sunk)
                break;
        }
        if (!changed)
            return null;
        if (ChangeShipData.Sunk)
        {
            ShipData.ClearAllBuff();
            SunkAt = Rules.Now;
        }
        ChangeShipData.Durability = ShipData.Durability;
        ChangeShipData.Oxygen = ShipData.Oxygen;
        return ChangeShipData;
    }

    public void ClearChangeShipData()
    {
        ChangeShipData.EndBuffStatus.Clear();
        ChangeShipData.ChgBuffStatus.Clear();
        ChangeShipData.ChgShipProperty.Clear();
        ChangeShipData.Durability = ShipData.Durability;
        ChangeShipData.Oxygen = ShipData.Oxygen;
        ChangeShipData.ChgDurability = ChangeShipData.ChgOxygen = 0;
        ChangeShipData.Sunk = false;
    }

    /// <param name="clear">Starts the player's own change record afresh.</param>
    public void MergeShipInfo(ShipChangedInfo destination, ShipChangedInfo source, bool clear)
    {
        if (clear)
            ClearChangeShipData();
        destination.Durability = source.Durability;
        destination.Oxygen = source.Oxygen;
        destination.ChgDurability += source.ChgDurability;
        destination.ChgOxygen += source.ChgOxygen;
        destination.Sunk |= source.Sunk;
        destination.ChgBuffStatus.AddRange(source.ChgBuffStatus);
        destination.ChgShipProperty.AddRange(source.ChgShipProperty);
        destination.EndBuffStatus.AddRange(source.EndBuffStatus);
        destination.SinkPlayerBuff = source.SinkPlayerBuff ?? destination.SinkPlayerBuff;
    }

    /// <summary>What still burns on a wreck must not sink it again.</summary>
    private bool IsSinkingKnown => ShipData.IsSunk && SunkAt != default;

    /// <returns>A change when the entry is over.</returns>
    private ShipChangedInfo? Act(BuffStatusInfo entry, BuffStatusConfig config, long now)
    {
        long interval = StatusValues.Interval(entry);
        entry.Damage = 0;
        if (now >= entry.ExpiredAt)
        {
            ShipData.ExperiedBuffStatuses.Add(entry.BuffStatus);
            return config.Handler.BuffEnd(ShipData, entry, now);
        }
        if (interval <= 0 || entry.TriggerAt == 0 || now < entry.TriggerAt)
            return null;
        ShipChangedInfo? change = config.Handler.BuffTrigger(ShipData, entry, now);
        entry.TriggerAt = now - (now % interval) + interval;
        return change;
    }
}
