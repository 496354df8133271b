using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The mini-map of a battle: the chart, the capture circles, every ship that the player knows of, and the own ranges.</summary>
[Single]
public sealed class BattleMap : Component
{
    /// <summary>The width of sea that shows around the player. A fight covers so little of a map that at full size its ships are a blot.</summary>
    private const float Span = 960;

    private static readonly Rect s_openSea = default(Rect).Grow(50_000);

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
            View.Bounds = s_openSea;
            return;
        }
        (View.Bounds, Chart.Texture) = (new Rect(Vector2.Zero, sea.Size), sea.MiniMap);
        Widget frame = Node.Need<Widget>();
        frame.Size *= sea.Size / MathF.Max(sea.Size.X, sea.Size.Y);
        foreach (CaptureCircleView circle in BattleDataManager.Instance?.Circles ?? [])
            CircleIcon.Spawn(Areas).Need<MapCaptureUI>().InitCapture(circle);
    }

    /// <summary>The whole map shows with the scoreboard.</summary>
    protected override void OnFrame()
    {
        Node.Active = !BattleManager.Current.IsBattleEnd;
        bool showsAll = Chart.Texture is not null && Engine.Input.IsDown(KeyAction.Scoreboard);
        View.Follows = (GameCameraController.Instance?.FollowedShip ?? GameShip.playerShip)?.Node;
        View.Zoom = showsAll ? 1 : MathF.Max(View.Bounds.Height / Span, 1);
    }

    private void AddShip(GameShip ship)
    {
        ShipIcon.Spawn(ship.IsLocalPlayer ? Above : Ships).Need<ShipMapIcon>().Show(ship);
        if (ship.IsLocalPlayer)
            OwnRanges.Spawn(Ranges);
    }
}
