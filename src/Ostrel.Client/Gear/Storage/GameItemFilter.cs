/*
 * Narrows items in three steps, where each button appears only once the step before it is chosen.
 * RefreshUI loads what the package offers and clears the selection. The click handlers all go
 * through Pick, which stores the choice, redraws the buttons and raises Changed. GetResult applies
 * the selection to whatever list it is given.
 */
using Keel;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>Three buttons that narrow the contents of a package: to a kind of item, by one of its filters, to one value.</summary>
public sealed class GameItemFilter : Component
{
    private const string All = "全部";

    public Node KindButton = null!,
        FirstButton = null!,
        SecondButton = null!;

    private List<Item> _contents = [];
    private ItemKind? _kind;
    private ItemFilter? _filter;
    private string? _value;

    public Signal Changed { get; } = new();

    /// <summary>
    /// Only kinds that the package contains are offered; an empty package has none, which hides the
    /// first button too.
    /// </summary>
    private List<ItemKind> Kinds => [.. ItemKind.All.Where(kind => _contents.Exists(kind.Includes.Invoke))];

    /// <summary>Starts anew for a package; null hides the buttons.</summary>
    public void RefreshUI(Item? package)
    {
        _contents = package is null
            ? []
            : [.. ShopTables.ChoicesIn(package.Id).Select(one => ItemManager.GetItemProto(one.Id)).OfType<Item>()];
        (_kind, _filter, _value) = (null, null, null);
        Draw();
    }

    /// <summary>
    /// The query is lazy and reads the selection while it is enumerated. Without a kind everything
    /// passes; with one, an id without a known item drops out. A value is only ever set along with
    /// a filter, so _filter can't be null where it is read.
    /// </summary>
    public IEnumerable<ItemDetail> GetResult(IEnumerable<ItemDetail> items) =>
        items.Where(one =>
            _kind is null
            || ItemManager.GetItemProto(one.Id) is { } item
                && _kind.Includes(item)
                && (_value is null || _filter!.ValuesOf(item).Contains(_value))
        );

    private void Draw()
    {
        Show(KindButton, Kinds.Count > 0, _kind?.Key);
        Show(FirstButton, _kind is not null, _filter?.Key);
        Show(SecondButton, _filter is not null, _value);

        static void Show(Node button, bool isOffered, string? choice) =>
            (button.Active, button.Part<Label>("Text").Text) = (isOffered, Localized.Text(choice ?? All));
    }

    /// <summary>
    /// The leading null stands for all kinds. Any pick here clears filter and value, which belong
    /// to the former kind.
    /// </summary>
    private void OnClickSelectItemTypeBtn() =>
        Pick(Kinds.Prepend(null), kind => kind?.Key ?? All, kind => (_kind, _filter, _value) = (kind, null, null));

    /// <summary>
    /// Picking the same filter again keeps the value; another filter drops it, as its values
    /// differ.
    /// </summary>
    private void OnClickFirstSelectBtn() =>
        Pick(_kind!.Filters, filter => filter.Key, filter => (_filter, _value) = (filter, filter == _filter ? _value : null));

    private void OnClickSecondSelectBtn() =>
        Pick(
            _contents.Where(_kind!.Includes).SelectMany(_filter!.ValuesOf).Where(value => value.Length > 0).Distinct(),
            value => value,
            value => _value = value
        );

    private void Pick<T>(IEnumerable<T> choices, Func<T, string> nameOf, Action<T> take)
    {
        // The selector returns only a name, so the names must be unique within a list:
        // ToDictionary throws on a duplicate.
        var byName = choices.ToDictionary(choice => Localized.Text(nameOf(choice)));
        ChoiceSelector.Show(
            Localized.Text("gear_filter"),
            byName.Keys,
            name =>
            {
                // Stored first, so that the buttons and the listeners of Changed see the new
                // selection.
                take(byName[name]);
                Draw();
                Changed.Raise();
            }
        );
    }
}
