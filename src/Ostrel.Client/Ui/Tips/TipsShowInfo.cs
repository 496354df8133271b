using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Lets a widget tell what it shows while it is held down.</summary>
public sealed class TipsShowInfo : Component
{
    public Item? item { get; set; }

    /// <summary>What an accessory rolled.</summary>
    public IReadOnlyList<PropertyValue>? values { get; set; }

    protected override void OnCreated()
    {
        TouchArea touch = Node.GetOrAdd<TouchArea>();
        touch.Pressed.Add(() => TipsManmager.ShowItemTips(item, values));
        touch.Released.Add(TipsManmager.HideTips);
        touch.DraggedOut.Add(TipsManmager.HideTips);
    }
}
