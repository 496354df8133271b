using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>The grid of accessories that no ship wears. Only the cells in view exist.</summary>
public sealed class AccessoryItemBagContainer : Component
{
    public ScrollView ScrollView = null!;
    public RecyclingList Grid = null!;
    public Label Empty = null!;

    /// <summary>The width of a cell with its gap.</summary>
    public float CellStep;

    private List<PlayerAccessory> _listed = [];
    private PlayerAccessory? _selected;
    private IReadOnlySet<PlayerAccessory> _marked = new HashSet<PlayerAccessory>();

    public Signal<PlayerAccessory> Clicked { get; } = new();

    /// <param name="marked">Those that are to be recycled.</param>
    public void Refresh(List<PlayerAccessory> listed, PlayerAccessory? selected, IReadOnlySet<PlayerAccessory> marked)
    {
        (_listed, _selected, _marked) = (listed, selected, marked);
        (Grid.Fill, Grid.Count) = (FillCell, listed.Count);
        Empty.Node.Active = listed.Count == 0;
        Empty.Key = AccessoryManager.Spare.Any() ? "gear_bag_no_match" : "gear_bag_empty";
    }

    /// <summary>The window's shape decides how many cells fit side by side.</summary>
    protected override void OnFrame() => Grid.Columns = Math.Max(1, (int)(ScrollView.Node.Need<Widget>().Width / CellStep));

    private void FillCell(Node cell, int index)
    {
        PlayerAccessory accessory = _listed[index];
        cell.Name = accessory.Kind.KeyName;
        BagItemIcon icon = cell.Part<BagItemIcon>("Item");
        icon.SetItem(accessory);
        icon.Node.Need<Button>().Clicked.Set(() => Clicked.Raise(accessory));
        cell.Part<Label>("Name").Key = accessory.Kind.NameKey;
        cell.Child("Selected")!.Active = accessory == _selected;
        cell.Child("Marked")!.Active = _marked.Contains(accessory);
        cell.Child("New")!.Active = UserData.Instance.NewAccessoryIds.Contains(accessory.Id);
    }
}
