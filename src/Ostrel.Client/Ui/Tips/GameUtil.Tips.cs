using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>Tips that explain items.</remarks>
public static partial class GameUtil
{
    /// <summary>Lets a button tell about an item while it is held down. It can be called again with another item.</summary>
    public static void AddItemTips(Button button, Item itemProto, IReadOnlyList<PropertyValue>? values = null)
    {
        TipsShowInfo tips = button.Node.GetOrAdd<TipsShowInfo>();
        // A press on an icon that lies on a card chooses the card.
        (tips.item, tips.values, tips.NeedsRest) = (itemProto, values, button.Outer is not null);
    }
}
