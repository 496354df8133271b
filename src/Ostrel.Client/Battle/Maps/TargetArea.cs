using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A place that the player of a scripted battle must reach: a ring on the water, a mark on the mini-map, and a pointer with the distance.</summary>
public sealed class TargetArea : Component
{
    public float Radius = 40;
    public CaptureCircleView Ring = null!;
    public Template Pointer = null!;

    private Node _pointer = null!;
    private Numerals _distance = null!;

    public bool Contains(GameShip ship) => DistanceOf(ship) <= Radius;

    protected override void OnStarted()
    {
        Ring.Show(new CaptureArea { Position = Node.Position, Radius = Radius });
        BattleMap.Instance?.Add("TargetArea", Node);
        _pointer = Pointer.Spawn(Engine.Singles.Need<ScriptOverlay>().Markers);
        _pointer.Need<HudFollower>().Target = Node;
        _distance = _pointer.Part<Numerals>("Distance");
        AtEnd(_pointer.Destroy);
    }

    protected override void OnFrame()
    {
        if (GameShip.playerShip is { } own)
            _distance.ShowDistance(MathF.Max(DistanceOf(own) - Radius, 0));
    }

    private float DistanceOf(GameShip ship) => Vector3.Distance(ship.Node.Position with { Y = 0 }, Node.Position);
}
