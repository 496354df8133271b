namespace Orvanta.Common.Battle;

/// <summary>
/// Under fire a ship mostly catches debuffs that it has already. Such a record lives only in the report of its hit, and
/// the next hits use it again, so that a battle's steady fire leaves no garbage.
/// </summary>
internal sealed class SpareStatuses
{
    private readonly List<BuffStatusInfo> _dropped = [];
    private readonly Stack<BuffStatusInfo> _spare = [];

    public BuffStatusInfo Take()
    {
        if (!_spare.TryPop(out BuffStatusInfo? status))
            return new BuffStatusInfo();
        status.Data.Clear();
        status.TriggerAt = status.Damage = 0;
        return status;
    }

    /// <summary>The ship did not take the status; it is free once its hit has been reported.</summary>
    public void Drop(BuffStatusInfo status) => _dropped.Add(status);

    /// <summary>The latest hit has been reported. A record that was put on the ship meanwhile stays there.</summary>
    public void Reclaim(PlayerShipData ship)
    {
        foreach (BuffStatusInfo status in _dropped)
        {
            if (!ship.HitShipBuffDict.TryGetValue(status.BuffStatus, out List<BuffStatusInfo>? entries) || !entries.Contains(status))
                _spare.Push(status);
        }
        _dropped.Clear();
    }
}
