using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>Lets the player choose one item of a package, or change his earlier choice.</summary>
public sealed class ItemsSelector : Component
{
    public PackageScrollView MyView = null!;
    public CostList Cost = null!;
    public Button ConfirmButton = null!;

    private Action<long> _picked = null!;
    private long? _earlier;
    private long _selected;

    /// <param name="picked">Gets the item's id when a new choice is confirmed.</param>
    /// <param name="cost">What choosing costs. It is only shown; the caller charges it.</param>
    public static void Show(Item package, Action<long> picked, PlayerItem? cost, long? earlier)
    {
        if (UiRoot.Open<ItemsSelector>("ItemsSelector") is not { } selector)
            return;
        (selector._picked, selector._earlier, selector.ConfirmButton.CanPress) = (picked, earlier, false);
        selector.Cost.Show(cost is null ? null : [cost]);
        selector.MyView.DisplayOptionalPackageItems(package, earlier);
    }

    protected override void OnCreated() => this.Observe(BoxTopics.SelectItem, args => SelectOptionalPackageItem((long)args[0]!));

    private void SelectOptionalPackageItem(long itemId)
    {
        (_selected, ConfirmButton.CanPress) = (itemId, itemId != _earlier);
        if (itemId == _earlier)
            GameUtil.Alarm("无需更换");
    }

    private void OnClickConfirm()
    {
        Node.Destroy();
        _picked(_selected);
    }
}
