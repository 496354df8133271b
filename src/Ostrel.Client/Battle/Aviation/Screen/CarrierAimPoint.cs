/*
 * Finds in each late frame where the camera's line of sight meets the sea, picks an enemy ship
 * near that point and redraws the marks. CarrierControlPanel feeds it: SetPlanes gives the
 * squadrons and SetCurrent the one being aimed, without which nothing is drawn. Each torpedo
 * squadron has a run of its own for the order it flies, while Pivot shows the run still being
 * aimed. Position and targetShip keep the latest result, which the panel reads when an order is
 * given.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// What the top view marks on the sea: the aim point in the middle of the screen with the way to it, and each squadron's target.
/// </summary>
public sealed class CarrierAimPoint : Component
{
    /// <summary>An order goes against a ship that is this near the aim point.</summary>
    public const float PickRadius = 18;

    public Sketch Marks = null!;
    public TorpedoPlaneAimCircle Pivot = null!;
    public Template TargetPointT = null!;
    public PlaneDistanceTimeWidget DistanceAndTime = null!;
    public Color AimColor,
        LockColor,
        IdleColor,
        OrderColor;

    /// <summary>
    /// Holds torpedo squadrons only. Entries stay, so a repeated SetPlanes spawns no second run for
    /// a squadron that has one.
    /// </summary>
    private readonly Dictionary<GamePlane, TorpedoPlaneAimCircle> _runs = [];
    private List<GamePlane> _planes = [];
    private GamePlane? _current;

    public Vector3 Position { get; private set; }

    /// <summary>The enemy under the aim point.</summary>
    public GameShip? targetShip { get; private set; }

    public void SetPlanes(List<GamePlane> planes)
    {
        _planes = planes;
        foreach (GameTorpedoPlane plane in planes.OfType<GameTorpedoPlane>().Where(plane => !_runs.ContainsKey(plane)))
        {
            TorpedoPlaneAimCircle run = _runs[plane] = TargetPointT.Spawn(Node).Need<TorpedoPlaneAimCircle>();
            run.Node.Name = $"TargetPoint{planes.IndexOf(plane)}";
            run.SetPlane(plane);
        }
    }

    public void SetCurrent(GamePlane plane)
    {
        _current = plane;
        DistanceAndTime.SetPlaneType(plane.PlaneType);
        Pivot.SetPlane(plane as GameTorpedoPlane, isOrdered: false);
        Pivot.SetTarget(targetShip);
    }

    /// <summary>Null for bombers.</summary>
    public TorpedoPlaneAimCircle? RunOf(GamePlane plane) => _runs.GetValueOrDefault(plane);

    /// <summary>Turns the run that the squadron flies against a ship, or else the one that is being aimed.</summary>
    public void TurnRun(Vector2 pixels)
    {
        if (_current is not GameTorpedoPlane plane)
            return;
        bool isOrdered = IsFlyingAtAim(plane);
        // The lookup needs SetPlanes to have been given this squadron before.
        TorpedoPlaneAimCircle run = isOrdered ? _runs[plane] : Pivot;
        run.Pull(pixels);
        // Pivot follows the flown run, because the next order takes its direction from Pivot.
        if (isOrdered)
            Pivot.SetDirection(run.GetDirection());
    }

    protected override void OnLateFrame()
    {
        Marks.Clear();
        // A level or rising view does not meet the sea ahead, and the division below needs a slope
        // other than zero.
        if (!_current.Exists() || Engine.Graphics.MainCamera?.Node is not { Forward.Y: < 0 } eye)
            return;
        // The quotient is the way along the view down to the surface. Were the surface at 0, an
        // eye 80 up with Forward.Y at -0.94 would look about 85 units far.
        Position = eye.Position + eye.Forward * ((SeaSketch.Surface - eye.Position.Y) / eye.Forward.Y);
        GameShip? picked = PickShip(_current.Carrier);
        if (picked != targetShip)
            Pivot.SetTarget(targetShip = picked);
        foreach (GamePlane plane in _planes)
            DrawOrder(plane);
        DrawAim(_current);
    }

    /// <summary>It is on its way to a ship, and no other one is aimed at.</summary>
    private bool IsFlyingAtAim(GamePlane plane) => plane is { IsOutbound: true, TargetShip: { } ship } && (targetShip ?? ship) == ship;

    private GameShip? PickShip(GameShip carrier)
    {
        // The first match in the battle's order wins, even if another ship is nearer. A ship
        // exactly 18 away is not picked.
        foreach (GameShip ship in carrier.Battle.GetAllShips())
            if (ship is { isAlliance: false, Visible: true, isSunk: false } && Vector3.Distance(ship.Node.Position, Position) < PickRadius)
                return ship;
        return null;
    }

    private void DrawAim(GamePlane plane)
    {
        // Idle goes before lock: a squadron that takes no control stays in the idle colour even
        // with a ship picked.
        Color color =
            !plane.CanControl ? IdleColor
            : targetShip is not null ? LockColor
            : AimColor;
        Vector3 carrier = plane.Carrier.Node.Position with { Y = SeaSketch.Surface };
        Marks.Stroke(carrier, Position, 3, color.WithAlpha(0.3f));
        DrawCross(Position, 1.6f, 5.5f, color);
        if (plane is GameBomberPlane)
            Marks.Arc(Position, 8, 4, color);
        if (targetShip is not null)
            DrawBrackets(targetShip, color);

        bool isUnderWay = IsFlyingAtAim(plane);
        // Once the squadron flies at the aimed ship, its own run shows the approach and Pivot is
        // hidden. Aiming at another ship brings Pivot back.
        Pivot.Node.Active = plane is GameTorpedoPlane { CanControl: true } && !isUnderWay;
        if (Pivot.Node.Active)
            Pivot.Draw(Marks, Position, color);
        DistanceAndTime.SetAmmunitionExhausted(plane.AmmunitionExhausted);
        DistanceAndTime.Refresh(carrier, Position, plane.CruiseSpeed);
    }

    private void DrawOrder(GamePlane plane)
    {
        TorpedoPlaneAimCircle? run = RunOf(plane);
        run?.Node.Active = plane.IsOutbound;
        if (!plane.IsOutbound)
            return;
        // A target ship is followed as it sails, while an order to a bare point stays where it was
        // given.
        Vector3 point = (plane.TargetShip?.Node.Position ?? plane.TargetPosition) with { Y = SeaSketch.Surface };
        if (run is not null)
            run.Draw(Marks, point, OrderColor);
        else if (plane.TargetShip is null)
            DrawCross(point, 3, 7, OrderColor);
        // A torpedo run to open sea has no circle. Around a ship 40 long the radius is 22, just
        // outside its ends; a bomber's bare point gets 5.
        if (run is null || plane.TargetShip is not null)
            Marks.Arc(point, plane.TargetShip is { } ship ? ship.ShipLength / 2 + 2 : 5, 4, OrderColor);
    }

    private void DrawCross(Vector3 centre, float inner, float outer, Color color)
    {
        for (int bearing = 0; bearing < 360; bearing += 90)
        {
            Vector3 arm = PlaneSteering.Rotate(Vector3.UnitZ, bearing);
            Marks.Stroke(centre + arm * inner, centre + arm * outer, 5, color);
        }
    }

    private void DrawBrackets(GameShip ship, Color color)
    {
        // Bearings 20, 110, 200 and 290: four arcs of 50 degrees, spaced 90 apart, leave gaps of
        // 40.
        for (int bearing = 20; bearing < 360; bearing += 90)
            Marks.Arc(ship.Node.Position with { Y = SeaSketch.Surface }, ship.ShipLength / 2 + 5, 7, color, bearing, degrees: 50);
    }
}
