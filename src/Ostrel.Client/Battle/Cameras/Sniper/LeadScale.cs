using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The telescope's scale, in knots. A ship that crosses the view at that speed and is under its mark when the guns fire, is in the
/// middle when the shells arrive.
/// </summary>
public sealed class LeadScale : Component
{
    private const int KnotsPerTick = 5,
        TicksPerSide = 8;

    /// <summary>Closer together than this, in canvas units, the marks would be a smear: the view is still zooming in.</summary>
    private const float NarrowestStep = 36;

    public Template Tick = null!;

    private readonly List<(Node Node, int Steps)> _ticks = [];

    protected override void OnCreated()
    {
        for (int steps = -TicksPerSide; steps <= TicksPerSide; steps++)
        {
            if (steps == 0)
                continue;
            Node tick = Tick.Spawn(Node);
            if (steps % 2 != 0)
                tick.Need<Widget>().Height /= 2;
            _ticks.Add((tick, steps));
        }
    }

    protected override void OnShown() => OnLanguageChanged();

    protected override void OnLateFrame()
    {
        float step = StepOnScreen();
        Node.Need<Widget>().Alpha = Math.Clamp(step / NarrowestStep * 2 - 1, 0, 1);
        foreach ((Node tick, int steps) in _ticks)
            tick.LocalPosition = Vector3.UnitX * (steps * step);
    }

    private float StepOnScreen()
    {
        if (
            GameShip.playerShip is not { ShipType: not GameShip.GameShipType.Submarine } ship
            || Engine.Graphics.MainCamera is not { Node: var eye }
        )
            return 0;
        float distance = ship.Radar.AimDistance,
            run = GameUtil.GetMpsByKt(KnotsPerTick) * Lead.FlightTime(ship, distance);
        return HudPoint.Of(eye.Position + eye.Forward * distance + eye.Right * run).Position.X;
    }

    private void OnLanguageChanged()
    {
        foreach ((Node tick, int steps) in _ticks)
        {
            int knots = Math.Abs(steps) * KnotsPerTick;
            tick.GetBelow<Label>()!.Text =
                Math.Abs(steps) == TicksPerSide ? Localized.Text("speed_knots", knots)
                : steps % 2 == 0 ? $"{knots}"
                : "";
        }
    }
}
