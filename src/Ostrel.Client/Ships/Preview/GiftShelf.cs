/*
 * Show spawns a cell for each good that has an item, and notes in _marks which of them are
 * exclusive schemes. The first such scheme is tried on as soon as a ship stands in the background
 * scene. After that, presses on the scheme cells go through TryOn, which repaints the ship and
 * moves the focus frame, until OnHidden gives the player's current ship her own paint back.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>What a gift holds besides its ship. Skins that are made for her can be tried on.</summary>
public sealed class GiftShelf : Component
{
    /// <summary>
    /// Maps each scheme that can be tried on to the focus frame of its cell. Goods of other kinds
    /// get a cell but no entry.
    /// </summary>
    private readonly Dictionary<Pattern, Node> _marks = [];
    private ShipProto _ship = null!;
    private Pattern? _worn;

    public Template Cell = null!;
    public Node Grid = null!,
        Detail = null!;
    public Label PatternName = null!,
        AttributeDesLabel = null!;

    /// <param name="showContent">Shows what the first skin does.</param>
    public void Show(IReadOnlyList<ItemDetail> goods, ShipProto ship, bool showContent)
    {
        Node.Active = goods.Count > 0;
        _ship = ship;
        _marks.Clear();
        Grid.DestroyChildren();
        foreach (ItemDetail entry in goods)
            if (ItemManager.GetItemProto(entry.Id) is { } item)
                AddCell(item, entry);
        Pattern? first = _marks.Keys.FirstOrDefault();
        Detail.Active = showContent && first is not null;
        if (first is null)
            return;
        Describe(first);
        Run(TryOnOnceSheIsThere(first));
    }

    /// <summary>A ship of the player's gets her own skin back, once he has seen enough of her without the menu.</summary>
    protected override void OnHidden()
    {
        // Under the Hide menu _worn is kept along with the paint, so that a later hiding still
        // knows there is something to restore.
        if (MainUISwitchContrller.Instance.MyCurrentMenu == MainUIMenu.Hide)
            return;
        if (_worn is not null && MainSceneData.Instance.CurrentPlayerShip is { } own)
            UIBackgroundScene.Instance?.SetTargetShipPattern(
                own.PiShipId,
                ItemManager.PatternDictionary.GetValueOrDefault(own.DecorationItemId),
                own
            );
        _worn = null;
    }

    private void AddCell(Item item, ItemDetail entry)
    {
        Node cell = Cell.Spawn(Grid);
        cell.Name = item.KeyName;
        Itemicon icon = cell.Need<Itemicon>();
        icon.Show(entry.ToItem());
        if (ItemManager.PatternDictionary.GetValueOrDefault(item.Id) is not { Type: DecorationType.ExclusiveDecoration } skin)
            return;
        _marks[skin] = cell.Child("FocusFrame")!;
        // The comparison runs at the time of the press, so a second press on the same cell takes
        // the scheme off again.
        cell.Need<Button>().Clicked.Add(() => TryOn(skin == _worn ? null : skin));
    }

    private IEnumerable<Wait> TryOnOnceSheIsThere(Pattern skin)
    {
        // A missing scene counts as a ship that is not there yet, so the wait goes on instead of
        // failing.
        yield return Wait.Until(() => UIBackgroundScene.Instance?.TargetShip is not null);
        TryOn(skin);
    }

    private void TryOn(Pattern? skin)
    {
        _worn = skin;
        // A null scheme paints the ship plain and, as no key in _marks is null, turns every frame
        // off.
        UIBackgroundScene.Instance?.SetTargetShipPattern(_ship.ShipProtoId, skin);
        foreach ((Pattern marked, Node mark) in _marks)
            mark.Active = marked == skin;
    }

    private void Describe(Pattern skin)
    {
        PatternName.Key = skin.PatternName;
        PatternName.Color = QualityStyle.ColorOf(skin.Id);
        AttributeDesLabel.Text = skin.DescribeChanges("   ");
    }
}
