using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>What lies on a wheel, in a ring, with the first place at the top.</summary>
public sealed class WheelRing : Component
{
    public float Radius = 370;
    public Node Places = null!;

    /// <summary>A <see cref="WheelSlot"/>.</summary>
    public Template Slot = null!;

    /// <summary>The crate whose contents lie on the wheel, in its middle.</summary>
    public Sprite Crate = null!;

    /// <summary>Turns to the colour of what was won.</summary>
    public Widget Light = null!;

    private WheelSpin? _spin;

    public List<WheelSlot> Slots { get; private set; } = [];

    /// <summary>How often the wheel can be turned before it is empty.</summary>
    public long Left { get; private set; }

    public void Show(Item crate, LotteriesConfigResponse wheel, OpenPackageInfo record, Action<WheelSlot> choose)
    {
        Crate.Name = crate.Icon;
        bool isLimited = crate.IsCountLimited;
        Left = isLimited
            ? wheel.Items.Sum(entry => entry.BaseConfig!.ItemOpenCount - PackageRules.Drawn(record, entry.BaseConfig.Order))
            : PackageRules.MostAtOnce;
        List<Node> places = Places.FillRows(Slot, wheel.Items, (place, entry) => place.Need<WheelSlot>().Show(entry, record, isLimited));
        Slots = [.. places.Select(place => place.Need<WheelSlot>())];
        foreach ((int index, WheelSlot slot) in Slots.Index())
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * index / Slots.Count);
            slot.Node.LocalPosition = new Vector3(sin, cos, 0) * Radius;
            slot.Change.Need<Button>().Clicked.Add(() => choose(slot));
        }
    }

    /// <summary>Lets the light run to the first of the items that lies on the wheel.</summary>
    /// <returns>Null where there is nothing to choose between.</returns>
    public WheelSpin? Spin(List<PlayerItem> items)
    {
        List<WheelSlot> open = Slots.FindAll(slot => !slot.BlackMask.Active);
        if (open.Count < 2 || open.Find(slot => items.Exists(slot.Gives)) is not { } stop)
            return null;
        Light.Color = QualityStyle.ColorOf(stop.ItemId).WithAlpha(0.6f);
        return _spin = WheelSpin.Start(Node, open, stop);
    }

    private void Skip()
    {
        if (_spin.Exists())
            _spin.Node.Destroy();
    }
}
