using Keel;
using Ostrel.Rules.Catalogue;
using Values = System.Collections.Generic.IReadOnlyDictionary<string, double>;

namespace Ostrel.Client.Ships;

/// <summary>The ratings of a ship. Pressing one unfolds the values of the component behind it.</summary>
public sealed class RatingList : Component
{
    /// <summary>Rows are reused, so that their bars glide from one value to the next.</summary>
    private readonly List<(Node Bar, Node Detail)> _rows = [];
    private IReadOnlyList<Item> _components = [];
    private Values _values = new Dictionary<string, double>();
    private Values? _before;
    private Item? _open;

    public Template Bar = null!,
        Detail = null!,
        Row = null!;
    public ScrollView View = null!;
    public Node List = null!;

    /// <summary>Optional: the panel around the list. It ends with the list, unless that needs more than <see cref="Room"/>.</summary>
    public Widget? Box,
        Room;

    /// <summary>Shows a ship as she is delivered.</summary>
    public void Show(ShipProto type)
    {
        Values values = type.GetInitalProperties().ToDictionary();
        Show(ShipRating.ByComponent(type, values, values), type.DefualtEquipItemList, values);
    }

    /// <param name="components">What the rows unfold; at most one of each kind.</param>
    /// <param name="before">The properties that <paramref name="values"/> are compared with.</param>
    /// <param name="open">The component whose values are unfolded from the start.</param>
    public void Show(List<ShipRating> ratings, IReadOnlyList<Item> components, Values values, Values? before = null, Item? open = null)
    {
        // News about the player draws the same once more, and leaves the rows as he has unfolded them.
        bool isSame = components.Count > 0 && components.SequenceEqual(_components) && open == _open;
        (_components, _values, _before, _open) = (components, values, before, open);
        while (_rows.Count < ratings.Count)
            AddRow();
        foreach ((int index, (Node bar, Node detail)) in _rows.Index())
        {
            bar.Active = index < ratings.Count;
            bar.Name = bar.Active ? ratings[index].Attribute.ToString() : "Spare";
            if (bar.Active)
                bar.GetBelow<ShipSynthesizedAttributeBar>()!.Show(ratings[index]);
            bar.Child("Arrow")!.Active = ComponentOf(bar) is not null;
            Unfold(bar, detail, isSame ? detail.Active : open?.SubFamilie.KeyName == bar.Name);
        }
        if (isSame)
            return;
        View.Reset();
        Schedule(ScrollToOpenRow, after: 0.05);
    }

    protected override void OnLateFrame()
    {
        if (Box is not null && Room is not null)
            Box.Height = MathF.Min(Room.Height, Box.Height - Node.Need<Widget>().Height + List.Need<Widget>().Height);
    }

    private Item? ComponentOf(Node bar) => _components.FirstOrDefault(item => item.SubFamilie.KeyName == bar.Name);

    private void AddRow()
    {
        Node bar = Bar.Spawn(List),
            detail = Detail.Spawn(List);
        detail.Active = false;
        bar.Need<Button>().Clicked.Add(() => Unfold(bar, detail, !detail.Active));
        _rows.Add((bar, detail));
    }

    private void Unfold(Node bar, Node detail, bool isOpen)
    {
        Item? component = isOpen ? ComponentOf(bar) : null;
        detail.Active = bar.Part<Sprite>("Arrow").FlipY = component is not null;
        if (component is null)
            return;
        detail.Part<Label>("Component").Key = component.NameKey;
        detail
            .Child("Lines")!
            .FillRows(
                Row,
                PropertyLine.Of(component, _values, _before),
                static (row, line) => row.Need<ShipPropertyContainer>().Show(line)
            );
    }

    private void ScrollToOpenRow()
    {
        if (_rows.Find(row => row.Detail.Active).Detail is { } detail)
            View.Show(detail);
    }
}
