using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>A place for an item, which is filled, empty or locked.</summary>
public sealed class SlotIcon : Component
{
    public BagItemIcon Cell = null!;
    public Sprite Mark = null!;

    /// <summary>Says that something better could go here.</summary>
    public Node Tips = null!;

    /// <summary>A click on the item is a click on the place, and on the button that the place lies on.</summary>
    protected override void OnCreated()
    {
        if (Node.GetAbove<Button>() is { } around)
            Cell.Node.Need<Button>().Clicked.Add(around.Click);
    }

    /// <param name="itemId">Below 1 for an empty place.</param>
    public void ShowItem(long itemId)
    {
        Cell.Node.Active = itemId > 0;
        if (itemId > 0)
            Cell.Itemicon.Show(itemId);
    }

    public void ShowAccessory(PlayerAccessory? accessory, bool isLocked = false, bool hasNews = false)
    {
        Cell.Node.Active = accessory is not null;
        if (accessory is not null)
            Cell.SetItem(accessory);
        Mark.Name = isLocked ? "Lock" : "AddIcon";
        Tips.Active = hasNews;
    }
}
