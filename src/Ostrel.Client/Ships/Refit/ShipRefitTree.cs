/*
 * Lays out a ship's research tree, with her components in columns by kind, her successors as cards
 * and a way back to her predecessor. Build creates the nodes for a ship type and must run before
 * Show, which only refreshes them for the current choice and the player's progress. Both work on
 * the icons kept in _itemIcons and _shipIcons. Column widths are set apart from this, on each late
 * frame.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A ship's place in research: a column for each kind of her components, and the ships before and after her.</summary>
public sealed class ShipRefitTree : Component
{
    private const float WidestColumn = 300;

    /// <summary>
    /// Filled by FillColumn across all columns, so that Show can refresh the icons in one pass.
    /// </summary>
    private readonly List<RefitTreeItemIcon> _itemIcons = [];
    private List<Node> _shipIcons = [],
        _columns = [];
    private ShipProto _type = null!;

    public Template MapVerticalPrefab = null!,
        ItemIconPrefab = null!,
        PreNextShipIcon = null!;

    /// <summary>The columns share its width.</summary>
    public Widget Room = null!;
    public Node MainTable = null!,
        NextShips = null!,
        NextShipsBox = null!,
        FormerObj = null!,
        ShipExpRow = null!;
    public ShipTitle Title = null!;
    public Label ShipExp = null!,
        Standing = null!;

    /// <summary>How many components of its own kind are researched before one. A cycle in the tables ends the walk.</summary>
    public static int DepthOf(Item component, long shipProtoId)
    {
        // Add returns false for an item already visited, which ends the walk when the tables form
        // a cycle.
        var seen = new HashSet<Item>();
        int depth = 0;
        for (Item? at = component; at is not null && seen.Add(at); )
        {
            List<Item> earlier = [.. at.PreComponentItems(shipProtoId)];
            // A step counts if the earlier item shares the kind of the item just reached. With C
            // after B after A, all guns, C has depth 2. Where no such item exists, the walk goes
            // on through the first predecessor without counting.
            Item? sameKind = earlier.Find(item => item.SubFamilie == at.SubFamilie);
            depth += sameKind is null ? 0 : 1;
            at = sameKind ?? earlier.FirstOrDefault();
        }
        return depth;
    }

    /// <summary>The kinds of components that get a column, in the order of the ship's class.</summary>
    public static IEnumerable<string> GetSubFamiliyKeyNames(ShipProto type) =>
        ItemManager
            .GetShipComponentTypes(type.ShipTypeFamily.Id)
            .Where(kind => type.CanEquipItemList.Exists(item => item.SubFamilie == kind))
            .Select(kind => kind.KeyName)
            // A submarine never fires her deck gun.
            .Where(kind => kind != "anti_gun" && (kind, type.ShipType) != ("gun", "submarine"));

    public void Build(ShipProto type)
    {
        _type = type;
        // Without this, Show would go on updating icons that belong to the ship built before.
        _itemIcons.Clear();
        // False sorts before true, so successors of the ship's own type come first, and MinorType
        // orders them within each group.
        List<ShipProto> successors =
        [
            .. GameDataManager
                .ShareManager.AllShipProtos.Where(next => next.CanShow && next.PreShipProtos.Contains(type))
                .OrderBy(next => next.ShipType != type.ShipType)
                .ThenBy(next => next.MinorType),
        ];
        // Ids of the items that unlock a successor; FillColumn uses them to mark the components
        // that open other ships.
        HashSet<long> keys = [.. successors.SelectMany(next => next.UnlockInfos).Select(info => info.UnlockByItemId)];
        ILookup<string, Item> components = type.CanEquipItemList.ToLookup(item => item.SubFamilie.KeyName);
        _columns = MainTable.FillRows(
            MapVerticalPrefab,
            GetSubFamiliyKeyNames(type),
            (column, kind) => FillColumn(column, kind, components[kind], keys)
        );
        _shipIcons = NextShips.FillRows(PreNextShipIcon, successors, static (icon, next) => icon.Need<ResearchCard>().ShipProto = next);
        NextShipsBox.Active = successors.Count > 0;
        ShipProto? former = type.PreShipProtos.FirstOrDefault();
        FormerObj.Active = former is not null;
        if (former is not null)
            FormerObj.Part<Label>("Text").Key = former.NameKey;
    }

    public void Show(RefitChoice choice)
    {
        // Progress is read for the type given to Build, not for the ship in the choice.
        var progress = new ShipProgress(_type);
        PlayerShip? ship = progress.Ship;
        Title.Show(_type, ship);
        // Experience and standing take turns: the first needs a ship record, the second shows when
        // there is none.
        ShipExpRow.Active = ship is not null;
        Standing.Node.Active = ship is null;
        ShipExp.Text = GameUtil.ConvertToString(ship?.Experience ?? 0);
        foreach (RefitTreeItemIcon icon in _itemIcons)
            icon.UpdateIcon(isChosen: icon.ItemProto == choice.Component);
        foreach (ResearchCard card in _shipIcons.Select(icon => icon.Need<ResearchCard>()))
        {
            card.UpdateIcon();
            card.Node.Child("SelectBg")!.Active = card.ShipProto == choice.OtherShip;
        }
    }

    protected override void OnLateFrame()
    {
        // With 1000 of room, five columns get 200 each, while two would get 500 and are held to
        // 300. Without columns the loop doesn't run, so nothing is divided by zero.
        foreach (Node column in _columns)
            column.Need<Widget>().Width = MathF.Min(WidestColumn, MathF.Floor(Room.Width / _columns.Count));
    }

    private void FillColumn(Node column, string kind, IEnumerable<Item> components, HashSet<long> keys)
    {
        column.Name = kind;
        column.Part<Label>("Caption").Key = kind;
        // The sort is stable, so components of equal depth keep the order of the ship's list. The
        // index becomes the grade.
        foreach ((int index, Item component) in components.OrderBy(item => DepthOf(item, _type.ShipProtoId)).Index())
        {
            _itemIcons.Add(ItemIconPrefab.Spawn(column).Need<RefitTreeItemIcon>());
            _itemIcons[^1].Bind(_type, component, index, opensShips: keys.Contains(component.Id));
        }
    }

    /// <summary>
    /// First throws on an empty list; Build shows FormerObj only if there is a former ship.
    /// </summary>
    private void ViewFormerShip() => Node.GetAbove<RefitPanel>()!.ChangeFocusShip(_type.PreShipProtos.First());
}
