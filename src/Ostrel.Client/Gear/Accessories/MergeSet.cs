using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>The accessories in the merge slots. The first one fixes the quality of all.</summary>
public sealed class MergeSet
{
    private readonly List<PlayerAccessory> _placed = [];

    public IReadOnlyList<PlayerAccessory> Placed => _placed;

    /// <summary>-1 while the slots are empty.</summary>
    public long MergingQulityId => _placed is [var first, ..] ? first.Kind.QualityId : -1;

    public bool SeatIsFull => _placed.Count == Constants.ComposeNeedAccessoryCount;

    /// <returns>The key of the text that says why it was not placed; null when it was.</returns>
    public string? Add(PlayerAccessory accessory)
    {
        string? refusal =
            accessory.SeasonPassExclusive ? "租用配件无法参与合成"
            : !accessory.Kind.CanModify ? "新系列配件无法参与改造也无法通过改造获得"
            : SeatIsFull ? "AccessorySystemLabel14"
            : !GameTables.Accessories.CanMerge(accessory.Kind.QualityId) ? "LocalizeString314"
            : _placed.Count > 0 && accessory.Kind.QualityId != MergingQulityId ? "AccessorySystemLabel15"
            : null;
        if (refusal is null && !_placed.Contains(accessory))
            _placed.Add(accessory);
        return refusal;
    }

    public void RemoveAt(int slot)
    {
        if (slot < _placed.Count)
            _placed.RemoveAt(slot);
    }

    /// <summary>Takes out what the player no longer has at hand.</summary>
    public void Keep(IEnumerable<PlayerAccessory> spare) => _placed.RemoveAll(placed => !spare.Contains(placed));

    public void Clear() => _placed.Clear();

    /// <summary>Fills the slots from the lowest quality that has enough, sparing upgraded accessories where it can.</summary>
    /// <returns>False when there are too few; nothing has changed then.</returns>
    public bool AddFull5MergingAccessory(IEnumerable<PlayerAccessory> spare)
    {
        int missing = (int)Constants.ComposeNeedAccessoryCount - _placed.Count;
        IGrouping<long, PlayerAccessory>? enough = spare
            .Where(accessory => !_placed.Contains(accessory) && !accessory.SeasonPassExclusive && accessory.Kind.CanModify)
            .GroupBy(accessory => accessory.Kind.QualityId)
            .Where(same => (_placed.Count == 0 || same.Key == MergingQulityId) && same.Count() >= missing)
            .Where(same => GameTables.Accessories.CanMerge(same.Key))
            .MinBy(same => same.Key);
        if (enough is not null)
            _placed.AddRange(enough.OrderBy(accessory => accessory.Level).Take(missing));
        return enough is not null;
    }
}
