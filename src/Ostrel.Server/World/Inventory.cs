using Orvanta.Common.proto;
using Ostrel.Server.Store;

[assembly: MessageSavedAs(typeof(PlayerItems), "PlayerItems")]

namespace Ostrel.Server.World;

/// <summary>What a player holds of each item. Every change is pushed to him, one push for each reason.</summary>
public sealed class Inventory(Player player)
{
    private readonly Dictionary<ItemChangedReason, Dictionary<long, long>> _changes = [];

    private List<PlayerItem> Items => player.Get<PlayerItems>().Items;

    public long this[[ItemKey] string key] => Count(player.World.Tables.ItemId(key));

    public long Count(long id) => Find(id)?.Value ?? 0;

    public PlayerItem? Find(long id) => Items.Find(item => item.Id == id);

    public void Add(long id, long amount, ItemChangedReason reason)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        PlayerItem item = Open(id);
        item.Value = checked(item.Value + amount);
        Note(id, amount, reason);
    }

    /// <exception cref="Refusal">The player does not hold that much.</exception>
    public void Take(long id, long amount, ItemChangedReason reason, string refusal = Constants.CostNotEnough)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        if (amount == 0)
            return;
        if (Find(id) is not { } item || item.Value < amount)
            throw new Refusal(refusal);
        item.Value -= amount;
        Note(id, -amount, reason);
    }

    /// <summary>For items that hold a value rather than an amount.</summary>
    /// <param name="reason">Null when the client changes its own copy with the reply.</param>
    public void Set([ItemKey] string key, long value, ItemChangedReason? reason = null)
    {
        PlayerItem item = Open(player.World.Tables.ItemId(key));
        if (reason is { } told && item.Value != value)
            Note(item.Id, value - item.Value, told);
        item.Value = value;
    }

    /// <summary>Records a change for the next push. It is 0 when something else than the amount has changed.</summary>
    public void Note(long id, long change, ItemChangedReason reason)
    {
        if (!_changes.TryGetValue(reason, out Dictionary<long, long>? items))
            _changes[reason] = items = [];
        items[id] = items.GetValueOrDefault(id) + change;
    }

    internal void PushChanges()
    {
        foreach ((ItemChangedReason reason, Dictionary<long, long> items) in _changes)
        {
            var push = new ItemChanged { Reason = reason };
            push.infos.AddRange(items.Select(change => new ItemChangedInfo { Item = Find(change.Key), alter = change.Value }));
            player.Push(Commands.Player.ItemChanged, push);
        }
        _changes.Clear();
    }

    private PlayerItem Open(long id)
    {
        if (Find(id) is { } held)
            return held;
        var item = new PlayerItem { Id = id, Attributes = "" };
        Items.Add(item);
        return item;
    }
}
