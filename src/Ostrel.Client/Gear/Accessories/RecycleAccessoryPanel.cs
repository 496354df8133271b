using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>What the accessories marked in the bag would give when they are taken apart.</summary>
public sealed class RecycleAccessoryPanel : Component
{
    public Label Summary = null!,
        Overflow = null!;
    public Node Gains = null!;
    public Template Gain = null!;
    public Button Confirm = null!;

    private readonly HashSet<PlayerAccessory> _chosen = new(ReferenceEqualityComparer.Instance);

    public IReadOnlySet<PlayerAccessory> Chosen => _chosen;

    /// <returns>The key of the text that says why it cannot be marked; null when its mark has changed.</returns>
    public string? Toggle(PlayerAccessory accessory)
    {
        if (accessory.SeasonPassExclusive)
            return "租用配件无法回收";
        if (!_chosen.Remove(accessory))
            _chosen.Add(accessory);
        return null;
    }

    public void Refresh()
    {
        _chosen.IntersectWith(AccessoryManager.Spare);
        Gains.FillRows(
            Gain,
            AccessoryManager.RecycleGains(_chosen, out long lost),
            static (row, gain) => row.Need<ItemHead>().Show(ItemManager.ItemDictionary[gain.Id], $"+{gain.Value}")
        );
        Summary.Text = _chosen.Count == 0 ? Localized.Text("gear_recycle_how") : Localized.Text("gear_recycle_sum", _chosen.Count);
        Overflow.Text = lost > 0 ? Localized.Text("gear_recycle_overflow", lost) : "";
        Confirm.CanPress = _chosen.Count > 0;
    }

    protected override void OnHidden() => _chosen.Clear();

    private void OnConfirm() => AccessoryManager.ConfirmRecycleAccessory(_chosen);
}
