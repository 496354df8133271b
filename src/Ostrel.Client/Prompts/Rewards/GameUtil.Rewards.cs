using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client;

/// <remarks>Shows what the player has received.</remarks>
public static partial class GameUtil
{
    /// <summary>Shows items and ships, after whatever is on the screen already. Without any nothing happens.</summary>
    /// <param name="phylum">Where they come from, for statistics.</param>
    /// <param name="callback">Runs when the player has closed the panel.</param>
    public static void ShowItemsPanel(
        IReadOnlyList<PlayerItem> list,
        string phylum,
        ShowItemsFormBoxType type = ShowItemsFormBoxType.common,
        Action? callback = null
    )
    {
        if (list.Count == 0)
            return;
        PromptQueue
            .OfScene()
            .Add(
                () =>
                {
                    ShowItemsFormBoxControl? panel = UiRoot.Open<ShowItemsFormBoxControl>("ShowItemsPanel");
                    panel?.HanderShipOrItems(list, phylum, type);
                    return panel;
                },
                callback
            );
    }

    /// <summary>The same elements in another order.</summary>
    public static List<T> RandomSortList<T>(IEnumerable<T> list)
    {
        T[] shuffled = [.. list];
        Engine.Current.Random.Shuffle(shuffled);
        return [.. shuffled];
    }
}
