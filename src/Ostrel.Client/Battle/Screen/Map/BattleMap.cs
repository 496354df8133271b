using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The mini-map of a battle: the chart, the capture circles, every ship that the player knows of, and the own ranges.</summary>
[Single]
public sealed class BattleMap : Component
{
    /// <summary>A sea without borders has no chart: the map shows so much of it around the player.</summary>
    private const float OpenSeaSpan = 1200,
        OpenSeaZoom = 100;

    public MapView View = null!;
    public Picture Chart = null!;

    /// <summary>The layers, from the bottom up.</summary>
    public Node Areas = null!,
        Ranges = null!,
        Ships = null!,
        Above = null!;

    public Template CircleIcon = null!,
        ShipIcon = null!,
        OwnRanges = null!;
    public List<Template> Kinds = [];

    public static BattleMap? Instance => Engine.Current.Singles.Get<BattleMap>();

    /// <summary>Shows a squadron or a view frame over the ships. The icon goes with its target.</summary>
    /// <param name="kind">The name of a template among <see cref="Kinds"/>.</param>
    public MapIcon Add(string kind, Node target)
    {
        MapIcon icon = Kinds.First(look => look.Name == kind).Spawn(Above).Need<MapIcon>();
        icon.Target = target;
        return icon;
    }

    protected override void OnCreated()
    {
        Node.Active = !GameScene.IsInBattleTutorial();
        this.Observe(BattleManager.Current.ShipAdded, ship => ship.WhenLoaded(() => AddShip(ship)));
    }

    protected override void OnStarted()
    {
        if (Engine.Singles.Get<SeaMap>() is not { } sea)
        {
            (View.Bounds, View.Zoom) = (default(Rect).Grow(OpenSeaSpan * OpenSeaZoom / 2), OpenSeaZoom);
            return;
        }
        (View.Bounds, Chart.Texture) = (new Rect(Vector2.Zero, sea.Size), sea.MiniMap);
        Widget frame = Node.Need<Widget>();
        frame.Size *= sea.Size / MathF.Max(sea.Size.X, sea.Size.Y);
        foreach (CaptureCircleView circle in BattleDataManager.Instance?.Circles ?? [])
            CircleIcon.Spawn(Areas).Need<MapCaptureUI>().InitCapture(circle);
    }

    protected override void OnFrame() => Node.Active = !BattleManager.Current.IsBattleEnd;

    private void AddShip(GameShip ship)
    {
        ShipIcon.Spawn(ship.IsLocalPlayer ? Above : Ships).Need<ShipMapIcon>().Show(ship);
        if (!ship.IsLocalPlayer)
            return;
        View.Follows = ship.Node;
        OwnRanges.Spawn(Ranges);
    }
}
