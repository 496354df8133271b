/*
 * Shows one nation's research tree at a time, with a button for each nation. OnCreated makes the
 * buttons, OnShown picks a nation, and each choice goes through Focus, which builds a tree on
 * first use and keeps it in _trees. Until OnLateFrame has measured the view, Focus only remembers
 * the nation; the measurement then calls it again to build. A later change of size throws the
 * trees away and takes the same path.
 */
using System.Numerics;
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The menu with the research tree of each nation.</summary>
public sealed class TreePanel : Component
{
    private const float WidestNationButton = 400;

    private static readonly LoginValue<string> s_keyNameNation = new("");
    private static readonly LoginValue<Pivot> s_pivot = new(Pivot.TopLeft);

    /// <summary>A nation's tree is built when it is first shown.</summary>
    private readonly Dictionary<ShipNation, ShipsIconContainer> _trees = [];
    private readonly Dictionary<ShipNation, Node> _buttons = [];
    /// <summary>
    /// The view size that the trees in _trees were built for; null until the first late frame has
    /// measured it.
    /// </summary>
    private Vector2? _room;

    public Template NationButtonPrefab = null!,
        ShipsIconContainerPrefab = null!;
    public Widget NationButtonGrid = null!;
    public ScrollView ScrollView = null!;
    public Label Advice = null!;

    /// <summary>The key name of the nation that the tree opens with next; empty for that of the current ship.</summary>
    public static string keyNameNation
    {
        get => s_keyNameNation.Value;
        set => s_keyNameNation.Value = value;
    }

    /// <summary>The corner of the tree that is seen first.</summary>
    public static Pivot pivot
    {
        get => s_pivot.Value;
        set => s_pivot.Value = value;
    }

    public ShipNation FocusNation { get; private set; } = null!;

    /// <summary>
    /// The filter runs anew each time this is enumerated.
    /// </summary>
    private static IEnumerable<ShipProto> ShownShips =>
        GameDataManager.ShareManager.AllShipProtos.Where(ship => ship is { CanShow: true, Status: not "disabled" });

    private Widget View => ScrollView.Node.Need<Widget>();

    /// <summary>Says below the tree what to do next about a ship; null goes back to the general hint.</summary>
    public void Explain(ShipProto? ship) =>
        Advice.Text = ship is null ? Localized.Text("tree_hint") : $"[FFFFFF]{ship.Name}[-]   {new ShipProgress(ship).Advice}";

    protected override void OnCreated()
    {
        // Only enabled ships earn their nation a button, but the tree and its counts also take in
        // shown ships that are not enabled.
        foreach (ShipNation nation in ShownShips.Where(ship => ship.IsEnabled).Select(ship => ship.FaimilyNation).Distinct())
        {
            Node button = _buttons[nation] = NationButtonPrefab.Spawn(NationButtonGrid.Node);
            button.Name = nation.KeyName;
            button.Part<Sprite>("NationSprite").Name = nation.KeyName + "_0";
            button.Part<Label>("Name").Key = $"nation_{nation.KeyName}";
            button.Need<Button>().Clicked.Add(() => Focus(nation));
        }
        this.Observe(ShipTopics.SelectNation, FouceNation);
    }

    protected override void OnShown()
    {
        string wanted = keyNameNation.Length > 0 ? keyNameNation : MainSceneData.Instance.CurrentShip?.FaimilyNation.KeyName ?? "";
        // The request holds for one opening; the next one goes back to the current ship's nation.
        keyNameNation = "";
        Focus(Named(wanted) ?? _buttons.Keys.First());
    }

    /// <summary>The tree is laid out for the window, so it waits for the menu's size and follows it.</summary>
    protected override void OnLateFrame()
    {
        // The menu is placed before the view inside it, so that the size compared below is up to
        // date.
        Node.Need<Widget>().PlaceByAnchors();
        View.PlaceByAnchors();
        // Shifts of less than one unit are ignored. As _room is not updated then, small shifts add
        // up against the size the trees were built for.
        if (_room is { } room && Vector2.DistanceSquared(View.Size, room) < 1)
            return;
        _room = View.Size;
        foreach (ShipsIconContainer tree in _trees.Values)
            tree.Node.Destroy();
        // Focus would otherwise find a destroyed tree here instead of building a new one.
        _trees.Clear();
        NationButtonGrid.PlaceByAnchors();
        // A grid of 1200 gives four buttons 300 each; two would get 600 and are held at 400.
        foreach (Node button in _buttons.Values)
            button.Need<Widget>().Width = MathF.Min(WidestNationButton, NationButtonGrid.Width / _buttons.Count);
        Focus(FocusNation);
    }

    /// <summary>
    /// Null when the name is missing or belongs to no nation with a button.
    /// </summary>
    private ShipNation? Named(string? keyName) => _buttons.Keys.FirstOrDefault(nation => nation.KeyName == keyName);

    /// <summary>
    /// Ignored while the menu is hidden, as OnShown chooses the nation anew.
    /// </summary>
    private void FouceNation(object?[] args)
    {
        if (IsShown && Named(args.FirstOrDefault() as string) is { } nation)
            Focus(nation);
    }

    private void Focus(ShipNation nation)
    {
        // Stored before the check of the room, because OnLateFrame reads it to finish the job.
        FocusNation = nation;
        if (_room is not { } room)
            return;
        if (!_trees.TryGetValue(nation, out ShipsIconContainer? shown))
        {
            shown = _trees[nation] = ShipsIconContainerPrefab.Spawn(ScrollView.Node).Need<ShipsIconContainer>();
            shown.Build([.. ShownShips.Where(ship => ship.FaimilyNation == nation)], room);
        }
        foreach (ShipsIconContainer tree in _trees.Values)
            tree.Node.Active = tree == shown;
        // A tree extends right and down from its origin, which therefore goes to the upper left:
        // (-500, 300) for a room of 1000 by 600.
        shown.Node.LocalPosition = new Vector3(-room.X / 2, room.Y / 2, 0);
        ScrollView.Content = shown.Node;
        // The slack of 1 keeps a rounding difference from turning on vertical scrolling.
        ScrollView.Axis = shown.Node.Need<Widget>().Height > room.Y + 1 ? ScrollAxis.Both : ScrollAxis.Horizontal;
        ScrollView.Reset();
        // FirstInView reads pivot, so this has to come before pivot is put back below.
        if (FirstInView(shown) is { } card)
            ScrollView.Show(card.Node);
        pivot = Pivot.TopLeft;
        Redraw();
    }

    /// <summary>
    /// Null when no card matches, for instance when the current ship is of another nation; the view
    /// then stays where Reset left it.
    /// </summary>
    private static ResearchCard? FirstInView(ShipsIconContainer tree) =>
        pivot == Pivot.BottomLeft
            ? tree.Cards.FirstOrDefault(card => card.ShipProto is { ShipType: "cruiser", CanBuyByDiamond: false })
            : tree.Cards.FirstOrDefault(card => card.ShipProto == MainSceneData.Instance.CurrentShip);

    private void Redraw()
    {
        foreach ((ShipNation nation, Node button) in _buttons)
        {
            List<ShipProto> ships = [.. ShownShips.Where(ship => ship.FaimilyNation == nation)];
            int owned = ships.Count(ship => UserData.Instance.GetShipByProto(ship.ShipProtoId) is not null);
            button.Part<Label>("Count").Text = $"{owned} / {ships.Count}";
            button.Child("SelectedFrame")!.Active = nation == FocusNation;
        }
        // A tree kept from an earlier visit may show an outdated state of the player, so it is
        // refreshed on each focus.
        _trees.GetValueOrDefault(FocusNation)?.Redraw();
        Explain(null);
    }

    private void ShowShipTypeExplain() => UiRoot.Open<Prompt>("ShipTypeExplain");
}
