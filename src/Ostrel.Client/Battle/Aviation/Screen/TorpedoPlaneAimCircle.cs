using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using static Ostrel.Client.Battle.PlaneSteering;

namespace Ostrel.Client.Battle;

/// <summary>
/// A torpedo run as it is drawn on the sea: the run-in and the fan. Against a ship it also has the circle of the run's possible starts,
/// with a handle that turns it.
/// </summary>
public sealed class TorpedoPlaneAimCircle : Component
{
    /// <summary>The mouse pulls at the end of a lever of so many pixels.</summary>
    private const float Lever = 90;

    public Sprite Pivot = null!;

    private Vector3 _worldDir = Vector3.UnitX,
        _centre;
    private Vector2 _lever;
    private GameTorpedoPlane? _plane;
    private bool _steersPlane;

    public GameShip? targetShip
    {
        get => field.Exists() ? field : null;
        private set;
    }

    private bool IsFixed => _steersPlane && _plane?.State == PlaneState.Attacking;

    /// <param name="isOrdered">False for a run that is only being aimed: turning it then leaves the squadron alone.</param>
    public void SetPlane(GameTorpedoPlane? plane, bool isOrdered = true) => (_plane, _steersPlane) = (plane, isOrdered);

    /// <summary>The run against a ship begins across her course.</summary>
    public void SetTarget(GameShip? ship)
    {
        targetShip = ship;
        if (ship is not null && _plane is not null)
            SetDirection(GameTorpedoPlane.BeamRun(_plane.Node.Position, ship));
    }

    public Vector3 GetDirection() => _worldDir;

    public void SetDirection(Vector3 direction)
    {
        if (IsFixed || Heading(direction) == Vector3.Zero)
            return;
        _worldDir = Heading(direction);
        _lever = new Vector2(_worldDir.X, _worldDir.Z) * Lever;
        if (_steersPlane && _plane is { IsOutbound: true } && targetShip is not null)
            _plane.FireDirection = _worldDir;
    }

    /// <summary>Swings the run the way the mouse moves.</summary>
    public void Pull(Vector2 pixels)
    {
        if (pixels == Vector2.Zero || IsFixed)
            return;
        Vector2 lever = _lever + pixels;
        SetDirection(new Vector3(lever.X, 0, lever.Y));
        // A shorter lever stays short, so that a pull straight against the run turns it round.
        if (lever.Length() < Lever)
            _lever = lever;
    }

    /// <param name="point">Where the torpedoes are dropped if there is no ship.</param>
    public void Draw(Sketch sketch, Vector3 point, Color color)
    {
        if (_plane is not { } plane)
            return;
        if (_steersPlane && plane.FireDirection != Vector3.Zero)
            _worldDir = plane.FireDirection;
        Vector3 drop = point;
        if (targetShip is { } ship)
        {
            _centre = (_steersPlane ? plane.GetAimCirclePositionForUIDraw() : ship.Node.Position) with { Y = SeaSketch.Surface };
            drop = _centre - _worldDir * plane.DropDistance;
            sketch.Arc(_centre, plane.AttackDistance, 3, color.WithAlpha(0.3f));
        }
        Vector3 start = drop - _worldDir * (plane.AttackDistance - plane.DropDistance);
        sketch.Dashes(start, drop, dash: 2, width: 4, color.WithAlpha(0.8f));
        DrawFan(sketch, plane.Data, drop, color);
        PlaceHandle(start, color);
    }

    private void DrawFan(Sketch sketch, PlaneData data, Vector3 drop, Color color)
    {
        var fan = TorpedoFan.Of(data);
        float armed = GameDataManager.ShareManager.GetTorpedoProtectDistance(),
            range = GameUtil.GetGameLengthByWorldLength((float)data.TorpedoRange);
        Vector3 side = Rotate(_worldDir, 90);
        Vector3 At(float slot, float run) => drop + side * (fan.Width * slot) + Rotate(_worldDir, fan.Angle * slot) * run;

        sketch.Patch(At(-0.5f, armed), At(0.5f, armed), At(0.5f, range), At(-0.5f, range), color.WithAlpha(0.3f), color.WithAlpha(0.04f));
        sketch.Stroke(At(-0.5f, 0), At(0.5f, 0), 5, color);
        for (int plane = 0; plane < data.TeamAlivePlanes; plane++)
        {
            float slot = fan.Slot(plane);
            Vector3 tip = At(slot, range),
                back = At(slot, range - 2.5f);
            sketch.Dashes(At(slot, 0), At(slot, armed), dash: 1, width: 3, color.WithAlpha(0.5f));
            sketch.Stroke(At(slot, armed), tip, 3, color.WithAlpha(0.6f));
            sketch.Stroke(back - side * 1.4f, tip, 4, color);
            sketch.Stroke(back + side * 1.4f, tip, 4, color);
        }
    }

    private void PlaceHandle(Vector3 start, Color color)
    {
        var at = HudPoint.Of(start);
        Pivot.Node.Active = targetShip is not null && at.IsInFront && !IsFixed;
        (Pivot.Node.Position, Pivot.Color) = (new Vector3(at.Position, 0), color);
        Pivot.Node.LocalAngles = new Vector3(0, 0, -Angles.YawOf(_worldDir));
        // Anything touchable that passes the middle of the window would free the mouse.
        Pivot.Node.Need<TouchArea>().Enabled = Engine.Input.IsDown(KeyAction.FreeMouse);
    }

    /// <summary>The run points from the mouse through the circle's centre.</summary>
    private void OnDrag()
    {
        Vector3 mouse = Pivot.Node.WorldPose.ToOutside(new Vector3(Pivot.Node.Need<TouchArea>().PointerAt, 0));
        Vector2 way = HudPoint.Of(_centre).Position - mouse.AsVector2();
        SetDirection(new Vector3(way.X, 0, way.Y));
    }
}
