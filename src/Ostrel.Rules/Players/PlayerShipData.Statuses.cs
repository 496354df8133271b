namespace Orvanta.Common.Battle;

/// <summary>The statuses on the ship, and how a new one combines with those of its kind.</summary>
public sealed partial class PlayerShipData
{
    /// <summary>A status that is renewed is cut to twice its length when more than this would be left, in milliseconds.</summary>
    private const long MaxBuffDurationTimes = 20000;

    private readonly List<BuffStatus> _kinds = [];

    /// <summary>What became of a status offered to the ship.</summary>
    private enum Piling
    {
        Added,

        /// <summary>It took the place of a weaker one.</summary>
        Replaced,

        /// <summary>An equal one lasts longer instead.</summary>
        Merged,

        /// <summary>A stronger one stays.</summary>
        Weaker,

        /// <summary>Its kind does not take a second one.</summary>
        Refused,
    }

    /// <summary>The entries of each kind, the oldest first.</summary>
    public Dictionary<BuffStatus, List<BuffStatusInfo>> HitShipBuffDict { get; } = [];

    /// <summary>The kinds that have ended on this ship, once for each ending.</summary>
    public List<BuffStatus> ExperiedBuffStatuses { get; } = [];

    /// <summary>The kinds on the ship now, which may change while the result is walked. The next call reuses it.</summary>
    internal List<BuffStatus> CurrentKinds
    {
        get
        {
            _kinds.Clear();
            _kinds.AddRange(HitShipBuffDict.Keys);
            return _kinds;
        }
    }

    /// <summary>Puts a status on the ship without starting its effect.</summary>
    /// <returns>The entry now in force for it, or null when it was refused.</returns>
    public BuffStatusInfo? AddBuffStatus(BuffStatusInfo buff) =>
        Pile(buff, Rules.UnixNow, out BuffStatusInfo? old) switch
        {
            Piling.Added or Piling.Replaced => buff,
            Piling.Merged => old,
            _ => null,
        };

    /// <summary>Puts a status on the ship and starts its effect.</summary>
    /// <returns>The change to announce, or null when nothing happened.</returns>
    public ShipChangedInfo? ServerAddBuffStatus(BuffStatusInfo buff)
    {
        if (BuffManager.GetBuffConfig(buff.BuffStatus) is not { } config)
            return null;
        long now = Rules.UnixNow;
        switch (Pile(buff, now, out BuffStatusInfo? old))
        {
            case Piling.Refused:
                return null;
            case Piling.Merged or Piling.Weaker:
                return BuffStatusHandler.Started(this, buff);
            case Piling.Replaced:
                config.Handler.BuffEnd(this, old!, now);
                break;
        }
        return config.Handler.BuffStart(this, buff, now);
    }

    /// <summary>1 when the old entry is the stronger one, -1 when the new one is. The source, their first value, does not count.</summary>
    public static int CompareBuffValue(BuffStatusInfo oldBuff, BuffStatusInfo newBuff)
    {
        for (int i = 1; i < oldBuff.Data.Count && i < newBuff.Data.Count; i++)
        {
            if (oldBuff.Data[i] > newBuff.Data[i])
                return 1;
            if (oldBuff.Data[i] < newBuff.Data[i])
                return -1;
        }
        return 0;
    }

    /// <summary>The entry of that kind from the same player; for a fire, the one at the same place.</summary>
    public BuffStatusInfo? GetBuffStatus(BuffStatusInfo buff) =>
        HitShipBuffDict
            .GetValueOrDefault(buff.BuffStatus)
            ?.Find(entry =>
                buff.BuffStatus == BuffStatus.debuff_fire ? FirePlace(entry) == FirePlace(buff) : entry.AtkPlayerId == buff.AtkPlayerId
            );

    public bool HasBuff(BuffStatus status) => HitShipBuffDict.TryGetValue(status, out List<BuffStatusInfo>? entries) && entries.Count > 0;

    public bool HasBuff(long status) => HasBuff((BuffStatus)status);

    public bool HasHitBuffBefore(long status) =>
        HitShipBuffDict.ContainsKey((BuffStatus)status) || ExperiedBuffStatuses.Contains((BuffStatus)status);

    /// <param name="debuff">0 asks for any debuff.</param>
    public bool HasDebuff(long debuff = 0)
    {
        if (debuff != 0)
            return HasBuff(debuff);
        foreach ((BuffStatus status, List<BuffStatusInfo> entries) in HitShipBuffDict)
        {
            if (entries.Count > 0 && BuffManager.IsDebuff(status))
                return true;
        }
        return false;
    }

    public bool ImmuneDeffBuff(BuffStatus debuff) =>
        HasBuff(BuffStatus.buff_immune_debuff) || (BuffManager.ImmunityTo((long)debuff) is { } immunity && HasBuff(immunity));

    /// <summary>Removes the collision with the same ship, the fire at the same place, or all of another kind.</summary>
    public void ClearBuff(BuffStatusInfo buff)
    {
        if (!HitShipBuffDict.TryGetValue(buff.BuffStatus, out List<BuffStatusInfo>? entries))
            return;
        if (buff.BuffStatus == BuffStatus.debuff_collision)
            ClearCollisionDebuff(buff.AtkPlayerId);
        else if (buff.BuffStatus == BuffStatus.debuff_fire)
            entries.RemoveAll(entry => FirePlace(entry) == FirePlace(buff));
        else
            entries.Clear();
    }

    public void ClearAllBuff() => HitShipBuffDict.Clear();

    /// <returns>The removed entries; null when there was never one.</returns>
    public List<BuffStatusInfo>? ClearDebuff(BuffStatus status) =>
        HitShipBuffDict.Remove(status, out List<BuffStatusInfo>? entries) ? entries : null;

    public List<BuffStatusInfo> ClearAllDebuffStatus() =>
        [.. CurrentKinds.Where(BuffManager.IsDebuff).SelectMany(status => ClearDebuff(status) ?? [])];

    public List<BuffStatusInfo>? GetCollisionDebuff(long playerId) =>
        HitShipBuffDict.GetValueOrDefault(BuffStatus.debuff_collision)?.FindAll(entry => entry.AtkPlayerId == playerId);

    public void ClearCollisionDebuff(long playerId) =>
        HitShipBuffDict.GetValueOrDefault(BuffStatus.debuff_collision)?.RemoveAll(entry => entry.AtkPlayerId == playerId);

    public bool IsCollidingPlayer(long playerId) =>
        HitShipBuffDict.GetValueOrDefault(BuffStatus.debuff_collision)?.Exists(entry => entry.AtkPlayerId == playerId) ?? false;

    private static int FirePlace(BuffStatusInfo fire) => fire.Data.Count > 0 ? (int)fire.Data[0] : 0;

    private Piling Pile(BuffStatusInfo buff, long now, out BuffStatusInfo? old)
    {
        old = null;
        if (!HitShipBuffDict.TryGetValue(buff.BuffStatus, out List<BuffStatusInfo>? entries))
            HitShipBuffDict[buff.BuffStatus] = entries = [];
        BuffStatusPileType pileType = BuffManager.GetBuffPileType(buff.BuffStatus);
        if (entries.Count > 0 && pileType == BuffStatusPileType.NoneOverlappingNotReset)
            return Piling.Refused;
        if (pileType != BuffStatusPileType.OverlappingNotReset)
            old = Rival(buff, entries);
        if (old is null)
        {
            entries.Add(buff);
            return Piling.Added;
        }
        switch (CompareBuffValue(old, buff))
        {
            case > 0:
                return Piling.Weaker;
            case < 0:
                entries.Remove(old);
                entries.Add(buff);
                return Piling.Replaced;
        }
        if (pileType == BuffStatusPileType.NoneOverlapping)
            old.ExpiredAt = Math.Max(old.ExpiredAt, buff.ExpiredAt);
        else
            Renew(old, buff.ExpiredAt - buff.CreatedAt, now);
        return Piling.Merged;
    }

    /// <summary>The entry that a new one of its kind must stand up to; fires at different places burn side by side.</summary>
    private static BuffStatusInfo? Rival(BuffStatusInfo buff, List<BuffStatusInfo> entries)
    {
        if (buff.BuffStatus != BuffStatus.debuff_fire)
            return entries.Count > 0 ? entries[0] : null;
        foreach (BuffStatusInfo entry in entries)
        {
            if (FirePlace(entry) == FirePlace(buff))
                return entry;
        }
        return null;
    }

    private static void Renew(BuffStatusInfo old, long duration, long now)
    {
        old.ExpiredAt += duration;
        if (old.ExpiredAt - now > MaxBuffDurationTimes)
            old.ExpiredAt = now + (2 * duration);
    }
}
