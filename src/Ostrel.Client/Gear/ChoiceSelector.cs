/*
 * Opens a list with one button for each text; a click closes the list and passes the text to the
 * caller's callback.
 */
using Keel;

namespace Ostrel.Client.Gear;

/// <summary>A pop-up list of texts that hands back the one picked.</summary>
public sealed class ChoiceSelector : Component
{
    public Label Title = null!;
    public Node Grid = null!;
    public Template ItemPrefab = null!;

    public static void Show(string title, IEnumerable<string> texts, Action<string> picked)
    {
        // If the list does not open, picked is never called.
        if (UiRoot.Open<ChoiceSelector>("ChoiceSelector") is not { } list)
            return;
        list.Title.Text = title;
        list.Grid.FillRows(
            list.ItemPrefab,
            texts.Index(),
            (entry, text) =>
            {
                entry.Name = $"Choice{text.Index}";
                entry.Part<Label>("Text").Text = text.Item;
                entry
                    .Need<Button>()
                    .Clicked.Set(() =>
                    {
                        // Closed first, so the callback runs with the list already dismissed. It
                        // receives the text, not the index, so equal texts cannot be told apart.
                        list.Node.Destroy();
                        picked(text.Item);
                    });
            }
        );
    }
}
