using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>
/// Explains things while they are held down. Each kind of tip is made once for a scene and used again; one shows at a
/// time. Red dots are the affair of <see cref="TipsManager"/>.
/// </summary>
public static class TipsManmager
{
    private static Node? Root => UiRoot.Current;

    /// <param name="values">What an accessory rolled.</param>
    /// <param name="spriteName">The picture of a box; its item's own when empty.</param>
    /// <param name="mainTexture">In place of a picture by name.</param>
    /// <param name="level">An accessory's.</param>
    public static void ShowItemTips(
        Item? itemProto,
        IReadOnlyList<PropertyValue>? values = null,
        string spriteName = "",
        Texture? mainTexture = null,
        long level = 0
    )
    {
        if (itemProto is null || Feature.All.Any(feature => feature.Tell(itemProto)))
            return;
        if (itemProto is Accessory accessory)
            Show<AccessoryTips>(tip => tip.SetAccessory(accessory, values, level));
        else if (itemProto.IsPackage && !spriteName.StartsWith("supplycrate", StringComparison.Ordinal))
            Show<PackageTips>(tip => tip.ShowTips(itemProto, spriteName, mainTexture));
        else
            Show<ItemTips>(tip => tip.SetItem(itemProto));
    }

    public static void ShowPlayerAccessoryTips(PlayerAccessory playerAccessory)
    {
        if (ItemManager.GetAccessory(playerAccessory.PiAccessoryId) is { } accessory)
            Show<AccessoryTips>(tip => tip.SetAccessory(accessory, playerAccessory.Values, playerAccessory.Level, playerAccessory));
    }

    /// <summary>Shows a text above or below the widget that it explains.</summary>
    public static void ShowSailorContentTips(string ret, Widget explained)
    {
        if (Show<SailorContentTips>(tip => tip.SetData(ret)) is { } tip && Root?.Get<Screen>() is { } screen)
            Put(tip, TipPlace.Clear(explained.RectIn(Root), screen.FromWindow(screen.Engine.Ui.Pointers.Last), tip.Size));
    }

    public static void HideTips()
    {
        foreach (Tip tip in All())
            tip.Node.Active = false;
    }

    /// <summary>Lets go of all tips and their pictures: for the end of a scene.</summary>
    public static void ReleaseMemory()
    {
        foreach (Tip tip in All())
            tip.Node.Destroy();
        Engine.Current.Assets.UnloadUnused();
    }

    private static List<Tip> All() => Root is { } root ? [.. root.Children.Select(child => child.Get<Tip>()).OfType<Tip>()] : [];

    /// <summary>Shows the tip whose template is named after its class, beside the mouse.</summary>
    internal static T? Show<T>(Action<T> fill)
        where T : Tip
    {
        HideTips();
        if (Root is not { } root)
            return null;
        string name = typeof(T).Name;
        T? tip = root.Child($"{name}(Clone)")?.Get<T>() ?? UiRoot.Open<T>(name);
        if (tip is null)
            return null;
        tip.Node.Active = true;
        fill(tip);
        if (root.Get<Screen>() is { } screen)
            Put(tip, TipPlace.Beside(screen.FromWindow(screen.Engine.Ui.Pointers.Last), tip.Size, screen.Size));
        return tip;
    }

    private static void Put(Tip tip, Vector2 at) => tip.Node.LocalPosition = new Vector3(at, 0);
}
